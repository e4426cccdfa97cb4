import 'common-components/gallery.fixture';
