// Enciphers what the game and its servers say to each other.
#pragma once

#include <string>
#include <string_view>

// Letters and digits from the system's random source; "z" never occurs. Empty when n < 1.
std::string createRandStr(int n);

// AES-128 with a 16-character key, as Base64 text. What can't be deciphered gives "".
std::string EncryptionAES(std::string_view text, std::string_view key);
std::string DecryptionAES(std::string_view text, std::string_view key);

// Enciphers the first `length` bytes for the owner of an RSA key, as Base64 text; "" when the key can't be read.
std::string EncryptionRSA(int length, std::string_view data, const std::string& pemKey);

std::string base64_encode(std::string_view bytes);
// Ends at the first character outside the alphabet and keeps what came before.
std::string base64_decode(std::string_view text);
