// Who plays: accounts by phone number or by a platform's word, with their sessions, codes, passwords and ages.
#include <iomanip>
#include <random>

#include "devserver/LinkCipher.h"
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

// The first account gets this number, the next 7000002, and so on with the shared counter
// "accounts".
constexpr int64_t FirstUser = 7000001;
constexpr int ServerId = 1;
constexpr int YoungestPlayer = 12, OfAge = 18;
// The date of birth takes the characters 6 to 13, counted from 0, as year, month and day.
constexpr size_t IdentityLength = 18, BirthDateAt = 6, BirthDateLength = 8;
// Statuses of login answers, beside 1 for success. What 3 means depends on the request: a wrong
// code for byCode(), too young for bySession().
enum Refusal { Wrong = 0, OutOfHours = 2, WrongCode = 3, TooYoung = 3, Elsewhere = 4 };

// Not by the server's seed, which is for the game's luck.
std::string secretDigits(int count) {
    std::random_device source;
    std::string digits;
    while (count-- > 0) digits += char('0' + source() % 10);
    return digits;
}

// Whoever comes for the first time gets an account.
std::string userOf(World& world, const std::string& login) {
    const std::string key = "account." + login;
    if (!world.shared.knows(key)) {
        // The counter is raised only after its old value has given the number, so no two logins
        // share one.
        world.shared.set(key, FirstUser + world.shared.number("accounts"));
        world.shared.add("accounts", 1);
    }
    return world.shared.text(key);
}

bool isRegistered(const World& world, const std::string& phone) { return world.shared.knows("account." + phone); }

// The entry has to exist: one that was never set must not match an empty secret.
bool matches(const World& world, const std::string& key, const std::string& secret) {
    return world.shared.knows(key) && world.shared.text(key) == secret;
}

// Whole years, times 10000, and a remainder.
int64_t ageCode(const World& world, const std::string& user) {
    const std::string today = dateText(now() + world.shared.number("clockAhead"));
    // Both dates are read as numbers. Born 20080615, on 20260101 the difference is 179486, and
    // divided by 10000 that is 17 years; on 20260615 it is 180000, so 18.
    return toNumber(today.substr(0, 4) + today.substr(5, 2) + today.substr(8, 2)) - world.shared.number("born." + user);
}

// Whoever has given no date of birth is under no age, and so passes the curfew.
bool isUnder(int years, const World& world, const std::string& user) {
    return world.shared.knows("born." + user) && ageCode(world, user) / 10000 < years;
}

// The last step of each login that opens a session. The refusals come first, so a refused user
// gets no new session and doesn't become the current one.
Answer admit(World& world, const std::string& user) {
    const bool named = world.shared.knows("born." + user);
    if (world.shared.text("logins") == "elsewhere") return withStatus(Elsewhere);
    if (world.shared.text("logins") == "curfew" && isUnder(OfAge, world, user)) return withStatus(OutOfHours);
    // Made once and then kept, so that a later login gets the same session and the one stored on
    // the device goes on working.
    if (!world.shared.knows("session." + user)) world.shared.set("session." + user, "s" + secretDigits(24));
    // From here on, commands such as "give" act on this user.
    world.currentId = user;
    return ok(user, ServerId, named ? 1 : 0, named ? ageCode(world, user) : 0, world.shared.text("session." + user));
}

Answer bySession(World& world, const Request& request) {
    const std::string user = request.text(1);
    // The request brings the session first and the user second; both have to belong together.
    if (!matches(world, "session." + user, request.text(0))) return withStatus(Wrong);
    // The game then drops the session, so that somebody else can log in on the device.
    return isUnder(YoungestPlayer, world, user) ? withStatus(TooYoung) : admit(world, user);
}

// --- By phone -----------------------------------------------------------------------------------------------------

Answer sendCode(World& world, const Request& request) {
    const std::string code = secretDigits(6);
    // A newer code replaces the one sent to this phone before.
    world.codes[request.text(0)] = code;
    if (world.phone) world.phone(request.text(0), code);
    return withStatus(1);
}

Answer sendResetCode(World& world, const Request& request) {
    return isRegistered(world, request.text(0)) ? sendCode(world, request) : withStatus(Wrong);
}

// A code is good once.
bool takeCode(World& world, const Request& request) {
    const auto sent = world.codes.find(request.text(0));
    if (sent == world.codes.end() || sent->second != request.text(1)) return false;
    world.codes.erase(sent);
    return true;
}

Answer byCode(World& world, const Request& request) {
    // The code is used up before admit() decides, so a login refused for the curfew needs a new
    // one.
    return takeCode(world, request) ? admit(world, userOf(world, request.text(0))) : withStatus(WrongCode);
}

Answer byPassword(World& world, const Request& request) {
    const std::string phone = request.text(0);
    // Has to be put together just as resetPassword() stores it, the phone before the password, or
    // no password would match.
    if (!matches(world, "password." + phone, md5(phone + request.text(1)))) return withStatus(Wrong);
    return admit(world, userOf(world, phone));
}

// The request brings the phone, the code and the new password. Nothing is stored unless the code
// matches, and nobody is logged in by it.
Answer resetPassword(World& world, const Request& request) {
    if (!takeCode(world, request)) return withStatus(Wrong);
    world.shared.set("password." + request.text(0), md5(request.text(0) + request.text(2)));
    return withStatus(1);
}

// Of the identity number only the date of birth is kept.
Answer takeRealName(World& world, const Request& request) {
    const std::string number = request.text(1);
    // The third argument must be there, but it isn't kept.
    if (number.size() != IdentityLength || request.text(2).empty()) return withStatus(Wrong);
    const std::string born = number.substr(BirthDateAt, BirthDateLength);
    std::tm date{};
    // ageCode() subtracts this text as a number, so it must be all digits; get_time then refuses
    // what can't be a date, such as a month 13.
    if (born.find_first_not_of("0123456789") != std::string::npos ||
        !(std::istringstream(born) >> std::get_time(&date, "%Y%m%d")))
        return withStatus(Wrong);
    world.shared.set("born." + request.text(0), born);
    return withStatus(1);
}

// --- By a platform, whose word is taken ---------------------------------------------------------------------------

std::string platformUser(World& world, const Request& request) {
    // The request's id is part of the login: the same word "abc" by requests 32 and 34 makes two
    // accounts, "32.abc" and "34.abc".
    return userOf(world, joined('.', request.id, request.text(0)));
}

Answer byPlatform(World& world, const Request& request) {
    return request.text(0).empty() ? withStatus(Wrong) : admit(world, platformUser(world, request));
}

// Only names the user, without admit(): no session is made, the current user stays, and the state
// of "logins" doesn't matter.
Answer byPublisher(World& world, const Request& request) { return ok(platformUser(world, request), ServerId); }

// --- Leaving ------------------------------------------------------------------------------------------------------

Answer unanswered(World&, const Request&) { return silence(); }

// The entry "account." stays, so the same login later leads to the same number, with a player who
// begins anew and an age that has to be given again.
void erase(World& world, const std::string& user) {
    world.restart(world.player(user));
    world.shared.forget("session." + user);
    world.shared.forget("born." + user);
}

Answer deleteAccount(World& world, const Request& request) {
    erase(world, request.text(0));
    // As a whole message, because the usual answer to 9999990 would go out with the id 99999901.
    return whole(99999900);
}

// These requests come before anybody is logged in, so their handlers get the world and find the
// user themselves.
const Serve served({
    .loginReplies = {{0, unanswered},     {2, bySession},    {3, unanswered},  {6, takeRealName},
                     {17, sendResetCode}, {18, sendCode},    {19, byCode},     {20, byPassword},
                     {30, resetPassword}, {31, byPublisher}, {32, byPlatform}, {34, byPlatform},
                     {35, byPlatform},    {36, byPlatform},  {37, byPlatform}, {38, byPlatform},
                     {39, byPlatform},    {40, byPlatform},  {41, byPlatform}, {9999990, deleteAccount}},
    .commands = {{"logins STATE", "ok; curfew: minors are refused; elsewhere: every account is still logged in",
                  [](World& world, const Request& command) { world.shared.set("logins", command.text(0)); }},
                 {"deleted", "the account of who plays is deleted",
                  [](World& world, const Request&) {
                      erase(world, world.currentId);
                      // No request is waiting for an answer here, so the message that
                      // deleteAccount() answers with is pushed instead.
                      world.current().push("99999900");
                  }}},
});

}  // namespace
}  // namespace devserver
