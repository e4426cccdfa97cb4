import { phoneTest } from 'platform/phoneTest';

void phoneTest;
