// What counts as a phone number, as a good password and as an adult, and how a platform's answer becomes a request.
#pragma once

#include <ctime>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

int judgePureNumber(std::string_view text);            // how many digits it has
bool judgeIdentityNoIsMath(std::string_view text);     // whether it has any
bool ZuvoLogin_judgeInputName(std::string_view text);  // nothing of ASCII

// Eleven digits; unless `relaxed`, beginning with 1.
bool isPhoneNumber(std::string_view phone, bool relaxed);

// 8 to 16 letters and digits, with a capital, a small letter and a digit among them.
bool ZuvoLogin_judgeSpeciasymbol(std::string_view password);

enum class AgeGroup { Child, Minor, Adult };  // under 12, 12 to 17, older
AgeGroup ageGroupOf(int years);
constexpr int yearsOfAgeCode(int code) { return code / 10000; }

// What an identity number says on a day. A birth date that can't be read makes an adult: the server judges.
struct AgeByNumber {
    int years = 0;       // the difference of the years alone
    bool adult = false;  // the 18th birthday is past
};
AgeByNumber ageByIdentityNumber(std::string_view number, const std::tm& today);

// One of the round buttons that log in with a platform's account.
struct ThirdPartyLoginType {
    std::string label;  // "0": none
    std::string icon;
    int platformId = 0;
};
std::vector<ThirdPartyLoginType> loginIconsOfChannel(const std::string& channel);

struct ChannelRequest {
    int id = 0;  // 0: the platform is unknown
    std::string body;
    std::string userName;
};
ChannelRequest channelRequestFor(std::string answer);
