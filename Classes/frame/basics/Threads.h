// The end of the threads that `utils::runInNewThread` has begun: none may outlive what it reads.
#pragma once

namespace utils {

void endThreads();      // before the program takes anything down: tells them to end, and waits for them
bool mustThreadsEnd();  // for long work to ask now and then, on its own thread

}  // namespace utils
