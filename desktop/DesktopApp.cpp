#include "desktop/DesktopApp.h"

#include "desktop/DesktopActivity.h"

DesktopApp::DesktopApp() { startDesktopActivity(); }
