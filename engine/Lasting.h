// Work on a thread of its own, for as long as the program runs.
#pragma once

namespace engine {

// The one `Service`. It outlives every static object that may still drop a request while the program ends; only its
// thread, which `stop` joins, ends before.
template <class Service>
Service& lasting() {
    static Service& instance = *new Service;
    static const struct Stopper {
        ~Stopper() { instance.stop(); }
    } stopper;
    return instance;
}

}  // namespace engine
