/*
 * Hands out the public half of an RSA key, opens a session key that was sealed with it, and runs
 * AES-128 in CBC mode under such a key. Enciphered text travels as base64, so encipher() encodes
 * last and decipher() decodes first, with crypt() doing the work for both. When deciphering fails
 * the result is an empty string, which looks the same as an empty text.
 */
#include "devserver/LinkCipher.h"

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/rsa.h>

#include <memory>

namespace devserver {
namespace {

using Bytes = unsigned char;
Bytes* bytes(std::string& text) { return reinterpret_cast<Bytes*>(text.data()); }
const Bytes* bytes(const std::string& text) { return reinterpret_cast<const Bytes*>(text.data()); }

EVP_PKEY* serverKey() {
    // publicKey() and openSessionKey() must work on the same pair, so a session key sealed for an
    // earlier run can't be opened.
    static EVP_PKEY* const key = EVP_RSA_gen(2048);  // one for the whole run
    return key;
}

std::string crypt(const std::string& input, const std::string& key, const std::string& startVector, int encipher) {
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  EVP_CIPHER_CTX_free);
    // Padding adds 1 to 16 bytes when enciphering, so 16 bytes of input fill 32; the surplus is
    // cut off below.
    std::string output(input.size() + 16, '\0');
    int length = 0, last = 0;
    // The sizes are checked first because the library reads 16 bytes from each pointer, whatever
    // the string holds.
    if (key.size() != 16 || startVector.size() != 16 ||
        !EVP_CipherInit(context.get(), EVP_aes_128_cbc(), bytes(key), bytes(startVector), encipher) ||
        !EVP_CipherUpdate(context.get(), bytes(output), &length, bytes(input), int(input.size())) ||
        !EVP_CipherFinal(context.get(), bytes(output) + length, &last))
        return {};
    output.resize(length + last);
    return output;
}

}  // namespace

const std::string& publicKey() {
    static const std::string pem = [] {
        BIO* const memory = BIO_new(BIO_s_mem());
        PEM_write_bio_PUBKEY(memory, serverKey());
        char* start = nullptr;
        const long size = BIO_get_mem_data(memory, &start);
        // The pointer leads into the BIO's own memory, so the text is copied before the BIO is
        // freed.
        std::string text(start, size);
        BIO_free(memory);
        return text;
    }();
    return pem;
}

std::string openSessionKey(const std::string& base64) {
    const std::string sealed = fromBase64(base64);
    const std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)> context(EVP_PKEY_CTX_new(serverKey(), nullptr),
                                                                              EVP_PKEY_CTX_free);
    std::string key(512, '\0');
    // Goes in as the room in the buffer and comes out as the length of the key, which must be the
    // 16 bytes that crypt() accepts.
    size_t size = key.size();
    if (EVP_PKEY_decrypt_init(context.get()) <= 0 ||
        EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) <= 0 ||
        EVP_PKEY_decrypt(context.get(), bytes(key), &size, bytes(sealed), sealed.size()) <= 0 || size != 16)
        return {};
    key.resize(size);
    return key;
}

std::string encipher(const std::string& text, const std::string& key, const std::string& startVector) {
    return toBase64(crypt(text, key, startVector, 1));
}

std::string decipher(const std::string& base64, const std::string& key, const std::string& startVector) {
    return crypt(fromBase64(base64), key, startVector, 0);
}

std::string toBase64(const std::string& input) {
    // Leaves room for the NUL that the library writes too: 5 bytes make 8 characters, and 5 / 3 *
    // 4 + 5 is 9.
    std::string text(input.size() / 3 * 4 + 5, '\0');
    text.resize(EVP_EncodeBlock(bytes(text), bytes(input), int(input.size())));
    return text;
}

std::string fromBase64(const std::string& text) {
    std::string output(text.size() / 4 * 3 + 3, '\0');
    const int size = EVP_DecodeBlock(bytes(output), bytes(text), int(text.size()));
    if (size < 0) return {};
    // The library counts padding as zero bytes: "QUI=" decodes to 3 bytes, and its one '=' takes
    // off 1, leaving 2. Without a '=', find() gives npos and the minimum makes this 0.
    const size_t filled = text.size() - std::min(text.find('='), text.size());
    output.resize(size - std::min<size_t>(filled, size));
    return output;
}

std::string md5(const std::string& content) {
    Bytes digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_Digest(content.data(), content.size(), digest, &size, EVP_md5(), nullptr);
    std::string text;
    for (unsigned i = 0; i < size; ++i) {
        text += "0123456789abcdef"[digest[i] >> 4];
        text += "0123456789abcdef"[digest[i] & 15];
    }
    return text;
}

}  // namespace devserver
