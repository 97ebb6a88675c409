// Makes sounds audible. It decodes and mixes on a thread of its own, so no call waits for it.
#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <string>
#include <thread>

namespace engine {

class Loudspeaker {
  public:
    Loudspeaker();
    ~Loudspeaker();
    Loudspeaker(const Loudspeaker&) = delete;
    Loudspeaker& operator=(const Loudspeaker&) = delete;

    // Sounds go by the caller's ids, and by full paths. A long sound isn't decoded in advance where it can be helped.
    void play(int id, const std::string& path, bool loop, float volume, bool isLong);
    void preload(const std::string& path);
    void stop(int id);
    void setVolume(int id, float volume);

  private:
    struct Mixer;
    using Work = std::function<void(Mixer&)>;
    void post(Work work);
    void run();

    std::mutex _mutex;  // guards the rest
    std::condition_variable _news;
    std::deque<Work> _work;
    std::deque<Work> _whenIdle;
    bool _ending = false;
    std::thread _thread;
};

}  // namespace engine
