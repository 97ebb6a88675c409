#include "engine/system/Leaks.h"

#include <dlfcn.h>
#include <link.h>

// What the graphics driver keeps until the program ends is no leak of ours.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:swrast_dri.so\nleak:libgallium\nleak:libEGL_mesa.so\n";
}

void engine::keepLibraries() {
    dl_iterate_phdr(
        [](dl_phdr_info* library, size_t, void*) {
            if (*library->dlpi_name) dlopen(library->dlpi_name, RTLD_LAZY | RTLD_NOLOAD | RTLD_NODELETE);
            return 0;
        },
        nullptr);
}
