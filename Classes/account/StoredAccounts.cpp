#include "account/StoredAccounts.h"

#include <algorithm>

#include "engine/system/Settings.h"
#include "frame/basics/Strings.h"
#include "net/Message.h"

namespace {

constexpr size_t MostAccounts = 3;
constexpr const char* All = "allAccount";
constexpr const char* Former = "formerAccount";

std::string stored(const std::string& key) { return settings::getText(g_gameName + key); }
void store(const std::string& key, const std::string& value) { settings::setText(g_gameName + key, value); }

// The name becomes an entry of a list, and a key beside the list's own.
bool canBeStored(const std::string& account) {
    return !account.empty() && account.find(',') == std::string::npos && account != All && account != Former;
}

}  // namespace

bool loadSession() {
    g_RMID = settings::getText("rMID");
    g_userID = settings::getText("userID", "0");
    g_randKey = settings::getText("randKey");
    g_serverID = settings::getInt("serverID");
    return g_serverID != 0 && g_userID != "0" && !g_RMID.empty();
}

void storeSession() {
    settings::setText("rMID", g_RMID);
    settings::setText("userID", g_userID);
    settings::setText("randKey", "");
    settings::setInt("serverID", g_serverID);
}

void cleanLoginInfo() {
    g_userID = "0";
    g_serverID = 0;
    g_RMID.clear();
    g_age = 0;
    storeSession();
}

void setLoginWithThirdParty(bool on) { settings::setBool("LoginWithThirdParty", on); }
bool isLoginWithThirdParty() { return settings::getBool("LoginWithThirdParty"); }

std::vector<std::string> storedAccounts() { return utils::strSplit(stored(All), ","); }

void localSaveAccount(const std::string& account) {
    std::vector<std::string> accounts = storedAccounts();
    if (!canBeStored(account) || std::ranges::count(accounts, account)) return;
    if (accounts.size() >= MostAccounts) accounts.erase(accounts.begin());
    accounts.push_back(account);
    store(All, utils::strVecJoin(accounts, ","));
}

void saveRecentlyLoginAccount(const std::string& account) { store(Former, account); }
std::string getRecentlyLoginAccount() { return stored(Former); }

void rememberAccount(const std::string& account) {
    if (!canBeStored(account) || g_RMID.empty()) return;
    localSaveAccount(account);
    store(account + "userID", g_userID);
    store(account, g_RMID);
    saveRecentlyLoginAccount(account);
}

void forgetAccount(const std::string& account) {
    std::vector<std::string> accounts = storedAccounts();
    std::erase(accounts, account);
    store(account, "");
    store(All, utils::strVecJoin(accounts, ","));
    if (account != getRecentlyLoginAccount()) return;
    saveRecentlyLoginAccount("");
    cleanLoginInfo();
}

std::string sessionOfAccount(const std::string& account) { return stored(account) + ":" + stored(account + "userID"); }
