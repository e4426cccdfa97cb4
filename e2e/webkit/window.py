#!/usr/bin/python3
"""The screen of a phone: a plain window with one WebKit page, controlled by WebDriver. phone.ts starts it."""
import json
import os

import gi

gi.require_version('Gtk', '3.0')
gi.require_version('WebKit2', '4.1')
from gi.repository import Gtk, WebKit2  # noqa: E402

HOME = os.environ['HOME']
PHONE = json.loads(os.environ['PHONE'])

# Enabled in Safari, but not in WebKit's build for Linux. Without them, a page can't store files.
FEATURES = {'FileSystem', 'StorageAPI'}


def make_settings():
    settings = WebKit2.Settings(
        user_agent=PHONE['userAgent'],
        enable_media_stream=True,
        enable_mock_capture_devices=True,
        enable_write_console_messages_to_stdout=True,
    )
    features = WebKit2.Settings.get_all_features()
    for feature in map(features.get, range(features.get_length())):
        if feature.get_identifier() in FEATURES:
            settings.set_feature_enabled(feature, True)
    return settings


def allow(_view, request):
    request.allow()
    return True


def open_page(_session):
    content = WebKit2.UserContentManager()
    frames = WebKit2.UserContentInjectedFrames.TOP_FRAME
    start = WebKit2.UserScriptInjectionTime.START
    content.add_script(WebKit2.UserScript(PHONE['firstScript'], frames, start))
    view = WebKit2.WebView(
        web_context=context,
        settings=make_settings(),
        user_content_manager=content,
        is_controlled_by_automation=True,
    )
    view.connect('permission-request', allow)
    window = Gtk.Window(decorated=False, default_width=PHONE['width'], default_height=PHONE['height'])
    window.add(view)
    window.show_all()
    return view


def begin(_context, session):
    session.connect('create-web-view', open_page)


storage = WebKit2.WebsiteDataManager(base_data_directory=f'{HOME}/data', base_cache_directory=f'{HOME}/cache')
context = WebKit2.WebContext(website_data_manager=storage)
context.set_preferred_languages(['vi-VN'])
context.set_automation_allowed(True)
context.connect('automation-started', begin)
Gtk.main()
