#include "engine/system/Leaks.h"

#include <dlfcn.h>
#include <link.h>

// What the graphics driver keeps until the program ends is no leak of ours.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:swrast_dri.so\nleak:libgallium\nleak:libEGL_mesa.so\n";
}

// The checker misjudges where the driver's thread-local data lies, by the luck of its address, and crashes on it.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

void engine::keepLibraries() {
    dl_iterate_phdr(
        [](dl_phdr_info* library, size_t, void*) {
            if (*library->dlpi_name) dlopen(library->dlpi_name, RTLD_LAZY | RTLD_NOLOAD | RTLD_NODELETE);
            return 0;
        },
        nullptr);
}
