// The server's side of the cipher, written with the library's own calls so that the game's can be checked by it.
#pragma once

#include <string>

namespace devserver {

// The public half of this server's key, as PEM text.
const std::string& publicKey();

// The session key that a new link hands over; "" when it wasn't made for our key.
std::string openSessionKey(const std::string& base64);

std::string encipher(const std::string& text, const std::string& key, const std::string& startVector);
std::string decipher(const std::string& base64, const std::string& key, const std::string& startVector);

std::string toBase64(const std::string& bytes);
std::string fromBase64(const std::string& text);

std::string md5(const std::string& content);  // in hexadecimal

}  // namespace devserver
