#include "desktop/DesktopApp.h"

// Alone here, so that a program may run an application of its own.
std::unique_ptr<Application> engine::createApplication() { return std::make_unique<DesktopApp>(); }
