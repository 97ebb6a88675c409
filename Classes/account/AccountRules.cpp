#include "account/AccountRules.h"

#include <algorithm>
#include <map>

#include "frame/basics/Json.h"
#include "frame/basics/Strings.h"
#include "frame/globals/Channel.h"

namespace {

constexpr int PhoneDigits = 11;
constexpr size_t ShortestPassword = 8, LongestPassword = 16;
constexpr int YoungestPlayer = 12, OfAge = 18;
constexpr int WoxletPlatform = 3;

int countBetween(std::string_view text, char first, char last) {
    return int(std::ranges::count_if(text, [=](char c) { return c >= first && c <= last; }));
}

int digitsAtFront(std::string_view text) {
    return judgeIdentityNoIsMath(text.substr(0, 1)) ? utils::toInt(text).value_or(0) : 0;
}

int twoDigits(std::string_view text) { return digitsAtFront(judgePureNumber(text) == 2 ? text : text.substr(1)); }

}  // namespace

int judgePureNumber(std::string_view text) { return countBetween(text, '0', '9'); }
bool judgeIdentityNoIsMath(std::string_view text) { return judgePureNumber(text) > 0; }

bool ZuvoLogin_judgeInputName(std::string_view text) {
    return std::ranges::all_of(text, [](unsigned char c) { return c >= 128; });
}

bool isPhoneNumber(std::string_view phone, bool relaxed) {
    return judgePureNumber(phone) == PhoneDigits && (relaxed || phone.front() == '1');
}

bool ZuvoLogin_judgeSpeciasymbol(std::string_view password) {
    const int digits = judgePureNumber(password), capitals = countBetween(password, 'A', 'Z'),
              small = countBetween(password, 'a', 'z');
    return digits > 0 && capitals > 0 && small > 0 && size_t(digits + capitals + small) == password.size() &&
           password.size() >= ShortestPassword && password.size() <= LongestPassword;
}

AgeGroup ageGroupOf(int years) {
    return years < YoungestPlayer ? AgeGroup::Child : years < OfAge ? AgeGroup::Minor : AgeGroup::Adult;
}

AgeByNumber ageByIdentityNumber(std::string_view number, const std::tm& today) {
    const std::string_view born = number.size() > 13 ? number.substr(6, 8) : "00000000";
    const int years = today.tm_year + 1900 - digitsAtFront(born.substr(0, 4));
    const std::pair birthday{twoDigits(born.substr(4, 2)), twoDigits(born.substr(6, 2))};
    return {years, years > OfAge || (years == OfAge && birthday < std::pair{today.tm_mon + 1, today.tm_mday})};
}

std::vector<ThirdPartyLoginType> loginIconsOfChannel(const std::string& channel) {
    static const std::multimap<std::string, ThirdPartyLoginType> icons{
        {Channel::Ios, {"", "LoginScreenLayout_appleIcon", 0}},
        {Channel::Ios, {"", "LoginScreenLayout_woxletIcon", WoxletPlatform}},
        {Channel::Yyb, {"微信登录", "LoginScreenLayout_wechatIcon", 7}},
        {Channel::Yyb, {"QQ登录", "LoginScreenLayout_qqIcon", 8}},
        {Channel::Woxlet, {"Woxlet登录", "LoginScreenLayout_woxletIcon", WoxletPlatform}},
        {Channel::Huawei, {"", "LoginScreenLayout_huaweiIcon", 10}},
        {Channel::XiaoMi, {"", "LoginScreenLayout_xiaomiIcon", 13}},
        {Channel::Oppo, {"", "LoginScreenLayout_oppoIcon", 14}},
        {Channel::Vivo, {"", "LoginScreenLayout_vivoIcon", 15}},
        {Channel::BiliBili, {"", "LoginScreenLayout_bilibiliIcon", 16}},
        {Channel::Google, {"", "LoginScreenLayout_googleIcon", 4}},
    };
    std::vector<ThirdPartyLoginType> found;
    for (auto [icon, end] = icons.equal_range(channel); icon != end; ++icon) found.push_back(icon->second);
    return found;
}

ChannelRequest channelRequestFor(std::string answer) {
    static const std::map<int, int> requestOfPlatform{
        {WoxletPlatform, 35}, {4, 32}, {7, 34}, {8, 37}, {10, 36}, {13, 39}, {14, 38}, {15, 40}, {16, 41}};
    utils::strReplace(answer, ".", "&");
    const rapidjson::Document json = utils::stringToJson(answer);
    const auto member = [&json](const char* name) { return utils::getStringMember(json, name); };

    // A ":" would shift the request's fields. A name can do without it; a credential that has one can't be sent.
    ChannelRequest request{.userName = member("userName")};
    utils::strReplace(request.userName, ":", "：");
    std::vector<std::string> fields{member("userIdentifier"), member("authorizationCode"), member("accessToken"),
                                    request.userName, member("email")};
    const int platform = utils::getInt(json, "loginPlatId");
    const auto id = requestOfPlatform.find(platform);
    const auto shifts = [](const std::string& field) { return field.find(':') != std::string::npos; };
    if (id == requestOfPlatform.end() || std::ranges::any_of(fields, shifts)) return request;

    if (platform == WoxletPlatform) fields.push_back(std::to_string(utils::getInt(json, "ageRange")));
    request.id = id->second;
    request.body = utils::strVecJoin(fields, ":");
    return request;
}
