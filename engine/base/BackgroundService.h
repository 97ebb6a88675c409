// Work on a thread of its own, for as long as the program runs.
#pragma once

#include <signal.h>

namespace engine {

// The one `Service`. It outlives every static object that may still drop a request while the program ends; only its
// thread, which `stop` joins, ends before.
template <class Service>
Service& backgroundService() {
    static Service& instance = *new Service;
    static const struct Stopper {
        ~Stopper() { instance.stop(); }
    } stopper;
    return instance;
}

// For such a thread: writing to a link that the other side has closed fails, and doesn't end the program.
inline void surviveLostLinks() {
    sigset_t lostLinks;
    sigemptyset(&lostLinks);
    sigaddset(&lostLinks, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &lostLinks, nullptr);
}

}  // namespace engine
