/*
 * Sends requests and downloads to a server on this machine and checks that each one ends in a
 * single report, or in silence once its owner has dropped it. Pages chooses its answer by path,
 * including broken, endless and redirected ones, and records the highest number of requests it had
 * at work together. The tests start their requests, wait with waitUntil for the callbacks to fill
 * a list, and then compare the list. The Downloads fixture does the same for files, turning each
 * report into a line of text in events.
 */
#include "engine/network/Http.h"

#include <atomic>

#include "engine/network/Downloader.h"
#include "engine/system/Files.h"
#include "support/LoopbackServer.h"
#include "support/TemporaryFolder.h"

using namespace engine;

namespace {

// Answers by path, and counts how many it answers at a time.
struct Pages : LoopbackServer {
    Pages() : LoopbackServer([this](Connection& connection) { serve(connection); }) {}

    void serve(Connection& connection) {
        const std::string request = connection.readHead();
        // A connection that closes without asking is neither counted nor answered.
        if (request.empty()) return;
        // Takes what stands between "GET " and the last space. In "GET /a HTTP/1.1" that space is
        // at 6, so 6 - 4 = 2 characters give "/a".
        const std::string path = request.substr(4, request.rfind(' ') - 4);
        const int now = ++atWork;
        // Raises most to now without a lock. A failed exchange puts the current value into before,
        // so the loop ends once this or another connection has stored at least now.
        for (int before = most; before < now && !most.compare_exchange_weak(before, now);) {
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(20));  // long enough to be counted beside the others
        // Waits for a byte that the client has no reason to send, so the request stays open, and
        // counted, until the client gives up.
        if (path == "/hangs") connection.read(1);
        // A client that has its answer may start the next request at once. Counted down only after
        // writing, the finished one would be counted along with it and most would come out too
        // high.
        --atWork;  // before the other side can know
        const auto answer = [&](const char* status, const std::string& more, const std::string& body) {
            connection.write(std::string("HTTP/1.1 ") + status + "\r\nConnection: close\r\n" + more +
                             "Content-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body);
        };
        if (path == "/hangs") return;
        // Promises 100 bytes and sends four.
        if (path == "/cut")
            connection.write("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf");
        else if (path == "/moved")
            answer("302 Found", "Location: /found\r\n", "");
        else if (path == "/fetch-a-file")
            answer("302 Found", "Location: file:///etc/hostname\r\n", "");
        else if (path == "/missing")
            answer("404 Not Found", "", "no such page");
        else if (path == "/large")
            answer("200 OK", "", std::string(3 << 20, 'x'));
        else
            answer("200 OK", "", "page " + path);
    }

    std::string url(const std::string& path) const { return "http://" + host() + path; }

    std::atomic<int> atWork = 0, most = 0;
};

}  // namespace

TEST(Http, RepliesOnceWithStatusBodyOrError) {
    Pages server;
    // Status 0 stands for no usable answer, and then the body is empty and the error is not. A 404
    // is an answer like others and keeps its body. Redirects are followed, but not to a file;
    // letters beyond ASCII and spaces in a path are sent percent-encoded, while "?" and "=" stay.
    const struct {
        std::string url;
        int status;
        std::string body;
    } cases[] = {{server.url("/vusk?areaCode=cn"), 200, "page /vusk?areaCode=cn"},
                 {server.url("/moved"), 200, "page /found"},
                 {server.url("/未来 圆"), 200, "page /%E6%9C%AA%E6%9D%A5%20%E5%9C%86"},
                 {server.url("/missing"), 404, "no such page"},
                 {server.url("/cut"), 0, ""},
                 {server.url("/hangs"), 0, ""},
                 {server.url("/fetch-a-file"), 0, ""},
                 {"file:///etc/hostname", 0, ""},
                 {"http://127.0.0.1:1/", 0, ""},
                 {"", 0, ""}};
    for (const auto& row : cases) {
        std::vector<HttpReply> replies;
        // The handle has to live through the wait, since a request whose handle is gone never
        // replies.
        const auto request = httpGet(
            row.url, [&](const HttpReply& reply) { replies.push_back(reply); }, "tag", 0.5f);
        ASSERT_TRUE(waitUntil([&] { return !replies.empty(); })) << row.url;
        EXPECT_EQ(replies[0].status, row.status) << row.url;
        EXPECT_EQ(replies[0].body, row.body) << row.url;
        EXPECT_EQ(replies[0].error.empty(), row.status != 0) << row.url;
        EXPECT_EQ(replies[0].tag, "tag");
    }
}

TEST(Http, IsSilentOnceItsHandleIsGone) {
    Pages server;
    int replies = 0;
    // Moved into the callback below, so the weak pointer expires exactly when that closure is
    // destroyed.
    auto kept = std::make_shared<int>();
    const std::weak_ptr<int> closure = kept;
    auto dropped = httpGet(server.url("/a"), [&, kept = std::move(kept)](const HttpReply&) { ++replies; });
    // The closure holds the handle, and the handle holds the request with its closure. The reset
    // inside breaks this circle, and it must not destroy the closure while it is still running.
    auto inside = std::make_shared<HttpRequest>();
    *inside = httpGet(server.url("/b"), [&, inside](const HttpReply&) {
        inside->reset();
        ++replies;  // the closure still lives
    });
    dropped.reset();
    EXPECT_TRUE(closure.expired());
    ASSERT_TRUE(waitUntil([&] { return replies > 0; }));
    // The condition is never met, so this just gives a late reply the time to show up.
    waitUntil([] { return false; }, 0.05);
    EXPECT_EQ(replies, 1);
}

namespace {

struct Downloads : testing::Test {
    std::unique_ptr<Downloader> downloader;
    std::vector<std::string> events;
    std::map<std::string, int64_t> received;
    TemporaryFolder folder;
    Pages server;

    // onEvent runs after the event is recorded, so it may drop the downloader or start another
    // download.
    void open(std::function<void()> onEvent = [] {}) {
        downloader = std::make_unique<Downloader>(
            Downloader::Handlers{
                .onProgress = [this](const auto& task, int64_t bytes, int64_t, int64_t) { received[task.id] += bytes; },
                .onDone = [this, onEvent](const auto& task) { events.push_back("done " + task.id), onEvent(); },
                .onError =
                    [this, onEvent](const auto& task, const auto& error) {
                        events.push_back("error " + task.id + " " + std::to_string(error.code)), onEvent();
                    }},
            3, 1);
    }
    // Bare names without their folders, sorted because a directory is listed in no fixed order. A
    // temporary file left behind would show up here too.
    std::vector<std::string> leftFiles() const {
        std::vector<std::string> names;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder.path)) {
            if (entry.is_regular_file()) names.push_back(entry.path().filename());
        }
        std::ranges::sort(names);
        return names;
    }
};

}  // namespace

TEST_F(Downloads, EndInExactlyOneReportEach) {
    // With a file of this name, no folder "blocked" can be made, so "/e" has nowhere to go and
    // fails with code 0.
    folder.put("blocked", "a file where a folder should be");
    open();
    for (const std::string name : {"large", "missing", "cut", "hangs", "a", "b", "c", "d"}) {
        downloader->start(server.url("/" + name), folder.path + "data/new/" + name, name);
    }
    downloader->start(server.url("/e"), folder.path + "blocked/e", "e");
    // The last argument is the most bytes allowed. The page has 3 << 20 = 3145728 of them: one
    // less fails, just as many pass.
    downloader->start(server.url("/large"), folder.path + "larger", "larger", (3 << 20) - 1);
    downloader->start(server.url("/large"), folder.path + "fits", "fits", 3 << 20);
    // Eight from the loop and three after it make 11. The short wait that follows would catch a
    // twelfth report.
    ASSERT_TRUE(waitUntil([&] { return events.size() == 11; }));
    waitUntil([] { return false; }, 0.05);
    // The order depends on the server, so it is not compared. An error carries the status that had
    // arrived, such as 200 for a body cut short, or 0 if there was none.
    EXPECT_THAT(events, testing::UnorderedElementsAre("done large", "error missing 404", "error cut 200",
                                                      "error hangs 0", "done a", "done b", "done c", "done d",
                                                      "error e 0", "error larger 200", "done fits"));
    // Failed downloads leave nothing behind, not even a part; "blocked" is the file put at the
    // start.
    EXPECT_EQ(leftFiles(), (std::vector<std::string>{"a", "b", "blocked", "c", "d", "fits", "large"}));
    EXPECT_EQ(files::read(folder.path + "data/new/a"), "page /a");
    EXPECT_EQ(received["large"], 3 << 20);
    EXPECT_EQ(files::size(folder.path + "data/new/large"), 3 << 20);
    // No more than the 3 given to the downloader in open() may be at work together.
    EXPECT_LE(server.most, 3);
}

TEST_F(Downloads, GoThroughNoLink) {
    folder.put("other", "another's");
    // The link leads to "other" in the same folder. A download that opened "a.tmp" and wrote
    // through it would overwrite that file.
    std::filesystem::create_symlink("other", folder.path + "a.tmp");
    open();
    downloader->start(server.url("/a"), folder.path + "a", "a");
    ASSERT_TRUE(waitUntil([&] { return !events.empty(); }));
    EXPECT_EQ(files::read(folder.path + "other"), "another's");
    EXPECT_EQ(files::read(folder.path + "a"), "page /a");
}

TEST_F(Downloads, StopInSilenceWhenDroppedInACallback) {
    open([this] { downloader.reset(); });
    for (int i = 0; i < 20; ++i) {
        // Only the first can finish; the other 19 are waiting or hanging when its callback
        // destroys the downloader.
        downloader->start(server.url(i ? "/hangs" : "/a"), folder.path + std::to_string(i), std::to_string(i));
    }
    ASSERT_TRUE(waitUntil([&] { return !events.empty(); }));
    EXPECT_TRUE(waitUntil([&] { return leftFiles().size() == 1; }));  // what was begun is taken away
    // The 19 dropped downloads report nothing, not even an error.
    EXPECT_EQ(events, std::vector<std::string>{"done 0"});
}

TEST_F(Downloads, AFailedFileCanBeStartedAgainInItsCallback) {
    int tries = 0;
    open([&] {
        // Starts the same id and path from inside the error report, so the failed task must no
        // longer stand in the way by then. The third failure starts nothing, which ends the chain.
        if (++tries < 3) downloader->start(server.url("/missing"), folder.path + "x", "x");
    });
    downloader->start(server.url("/missing"), folder.path + "x", "x");
    EXPECT_TRUE(waitUntil([&] { return tries == 3; }));
}
