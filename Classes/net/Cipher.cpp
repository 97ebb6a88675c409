/*
 * Enciphers texts with AES-128 in CBC mode and short data with RSA, and carries the results as
 * Base64. EncryptionAES pads, enciphers and encodes; DecryptionAES goes the same way back and
 * checks the padding. Both treat their text as ending at the first NUL. The ciphers report failure
 * as an empty string, while createRandStr ends the program if the random source fails. The OpenSSL
 * objects sit in smart pointers, so the early returns free them.
 */
#include "net/Cipher.h"

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/rand.h>
#include <openssl/rsa.h>

#include "engine/base/Log.h"
#include "net/LinkConfig.h"

namespace {

// In AES-128 the block, the key and the start vector are equally long, so one constant checks them
// all.
constexpr size_t BlockSize = 16;
constexpr std::string_view Fillers = "0123456789abcdefghijklmnopqrstuvwxyABCDEFGHIJKLMNOPQRSTUVWXYZ";
constexpr std::string_view Base64 = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

// Makes the free function part of the type, so that a smart pointer needs no function pointer at
// run time.
template <auto Free>
struct Deleter {
    void operator()(auto* object) const { Free(object); }
};
using CipherContext = std::unique_ptr<EVP_CIPHER_CTX, Deleter<EVP_CIPHER_CTX_free>>;
using Bio = std::unique_ptr<BIO, Deleter<BIO_free>>;
using Key = std::unique_ptr<EVP_PKEY, Deleter<EVP_PKEY_free>>;
using KeyContext = std::unique_ptr<EVP_PKEY_CTX, Deleter<EVP_PKEY_CTX_free>>;

unsigned char* bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }
const unsigned char* bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

// Whole blocks in, whole blocks out; "" when the key or the start vector isn't 16 bytes long.
std::string runCipher(std::string_view blocks, std::string_view key, bool encipher) {
    const std::string& start = linkConfig().startVector;
    if (key.size() != BlockSize || start.size() != BlockSize) return {};

    const CipherContext context(EVP_CIPHER_CTX_new());
    // OpenSSL may ask for up to a block more room than the input takes; the length it reports cuts
    // the rest off.
    std::string result(blocks.size() + BlockSize, '\0');
    int length = 0;
    // The library's padding is off because the callers add and check their own. With whole blocks
    // the update then yields everything, and no final call is needed.
    if (!context || !EVP_CipherInit_ex(context.get(), EVP_aes_128_cbc(), nullptr, bytes(key), bytes(start), encipher) ||
        !EVP_CIPHER_CTX_set_padding(context.get(), 0) ||
        !EVP_CipherUpdate(context.get(), bytes(result), &length, bytes(blocks), int(blocks.size())))
        return {};
    result.resize(length);
    return result;
}

std::string_view untilNul(std::string_view text) { return text.substr(0, text.find('\0')); }

}  // namespace

std::string createRandStr(int n) {
    std::string text;
    while (int(text.size()) < n) {
        unsigned char drawn[32];
        if (RAND_bytes(drawn, sizeof drawn) != 1) std::abort();  // without randomness there is no safe link
        for (const unsigned char byte : drawn) {
            // There are 61 fillers, and 4 * 61 is 244. Bytes from 244 to 255 are dropped, or the
            // first 12 characters would come up five times in 256 instead of four.
            const bool even = byte < 256 / Fillers.size() * Fillers.size();  // each character equally often
            if (even && int(text.size()) < n) text += Fillers[byte % Fillers.size()];
        }
    }
    return text;
}

std::string EncryptionAES(std::string_view text, std::string_view key) {
    std::string padded(untilNul(text));
    // 5 bytes get 11 more of value 11, and 16 bytes get a whole block of 16s. The padding is at
    // least one byte long, so the last byte tells how much to take off again.
    const size_t padding = BlockSize - padded.size() % BlockSize;
    padded.append(padding, char(padding));
    return base64_encode(runCipher(padded, key, true));
}

std::string DecryptionAES(std::string_view text, std::string_view key) {
    const std::string blocks = base64_decode(text);
    // CBC output without stream tricks is whole blocks, so any other length means a damaged text.
    if (blocks.empty() || blocks.size() % BlockSize != 0) return {};

    const std::string padded = runCipher(blocks, key, false);
    if (padded.empty()) return {};
    const size_t padding = static_cast<unsigned char>(padded.back());
    // The range is tested first, because `padded.end() - padding` must not reach before the start
    // of the text. A wrong key mostly shows up here.
    const bool valid = padding >= 1 && padding <= BlockSize &&
                       std::all_of(padded.end() - padding, padded.end(), [&](char c) { return c == padded.back(); });
    if (!valid) {
        engine::log::warn("去填充失败！解密出错！！");
        return {};
    }
    return std::string(untilNul(std::string_view(padded).substr(0, padded.size() - padding)));
}

std::string EncryptionRSA(int length, std::string_view data, const std::string& pemKey) {
    const Bio pem(BIO_new_mem_buf(pemKey.data(), int(pemKey.size())));
    const auto noPassPhrase = [](char*, int, int, void*) { return -1; };  // the library would ask the terminal for one
    const Key key(pem ? PEM_read_bio_PUBKEY(pem.get(), nullptr, noPassPhrase, nullptr) : nullptr);
    const KeyContext context(key ? EVP_PKEY_CTX_new(key.get(), nullptr) : nullptr);
    if (!context || EVP_PKEY_encrypt_init(context.get()) <= 0 ||
        EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) <= 0)
        return {};

    std::string enciphered(EVP_PKEY_size(key.get()), '\0');
    size_t size = enciphered.size();
    // Shorter data is taken whole. This padding costs at least 11 bytes, so a 2048-bit key takes
    // up to 245; more makes the call below fail. It is also random, so equal data gives different
    // texts.
    data = data.substr(0, length);
    if (EVP_PKEY_encrypt(context.get(), bytes(enciphered), &size, bytes(data), data.size()) <= 0) return {};
    enciphered.resize(size);
    return base64_encode(enciphered);
}

std::string base64_encode(std::string_view input) {
    std::string text((input.size() + 2) / 3 * 4 + 1, '\0');  // one more for the closing NUL
    text.resize(EVP_EncodeBlock(bytes(text), bytes(input), int(input.size())));
    return text;
}

std::string base64_decode(std::string_view text) {
    std::string result;
    uint32_t bits = 0;
    int count = 0;
    for (const char c : text) {
        const size_t value = Base64.find(c);
        if (value == std::string_view::npos) break;
        bits = bits << 6 | uint32_t(value);
        count += 6;
        // Characters bring 6 bits each, and a byte leaves once 8 are there. "TWE=" brings 18 bits,
        // gives the two bytes "Ma", drops the 2 bits left over and ends at "=". Older bits still
        // in `bits` fall away in the cast.
        if (count >= 8) result += char(bits >> (count -= 8));
    }
    return result;
}
