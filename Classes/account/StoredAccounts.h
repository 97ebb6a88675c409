// What the device remembers of logins: the last session, and up to three accounts to choose from.
#pragma once

#include <string>
#include <vector>

// --- The session, between the globals and the settings -------------------------------------------------------------
bool loadSession();  // whether it can be used
void storeSession();
void cleanLoginInfo();  // the accounts stay

void setLoginWithThirdParty(bool on);
bool isLoginWithThirdParty();

// --- The accounts: a phone number, or the name that a platform gave -------------------------------------------------
std::vector<std::string> storedAccounts();  // oldest first
void localSaveAccount(const std::string& account);
void saveRecentlyLoginAccount(const std::string& account);
std::string getRecentlyLoginAccount();

void rememberAccount(const std::string& account);  // with the present session, if there is one
void forgetAccount(const std::string& account);
std::string sessionOfAccount(const std::string& account);  // "session:user"
