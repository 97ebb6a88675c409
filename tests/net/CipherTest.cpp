/*
 * Encrypts and decrypts text, and checks random text and base 64. A frame is AES output written in
 * base 64, so reading one can fail at either layer. What can't be deciphered or encrypted comes
 * back as an empty string.
 */
#include "net/Cipher.h"

#include "engine/base/Log.h"
#include "net/LinkConfig.h"

constexpr auto Key = "0123456789abcdeF";

TEST(Cipher, TextsOfEveryLengthComeBack) {
    for (const size_t length : {0, 1, 15, 16, 17, 32, 5000}) {
        const std::string text(length, 'x');
        const std::string frame = EncryptionAES(text, Key);
        EXPECT_EQ(DecryptionAES(frame, Key), text);
        // Padding adds 1 to 16 bytes: 15 characters fill one block, 16 need two, and 5000 become
        // 5008.
        EXPECT_EQ(base64_decode(frame).size(), length / 16 * 16 + 16);
    }
}

TEST(Cipher, WhatCannotBeDecipheredIsEmpty) {
    engine::log::setSink([](auto...) {});
    const std::string good = EncryptionAES("3011:1:u:1", Key);
    // The good frame is one block, 24 characters in base 64; the last two pieces of it decode to
    // fewer than 16 bytes.
    for (const std::string& bad : {std::string(), std::string("no base 64!"), good.substr(0, 10), good.substr(1)})
        EXPECT_EQ(DecryptionAES(bad, Key), "") << bad;
    EXPECT_EQ(DecryptionAES(good, "short key"), "");
    engine::log::setSink({});
}

TEST(Cipher, NobodyIsAskedForThePassPhraseOfAnEncryptedKey) {
    const std::string pem = "-----BEGIN PUBLIC KEY-----\nProc-Type: 4,ENCRYPTED\nDEK-Info: AES-128-CBC," +
                            std::string(32, 'A') + "\n\n" + std::string(64, 'A') + "\n-----END PUBLIC KEY-----\n";
    testing::internal::CaptureStderr();
    EXPECT_EQ(EncryptionRSA(16, Key, pem), "");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}

TEST(Cipher, RandomTextsDifferAndKeepToTheirAlphabet) {
    EXPECT_EQ(createRandStr(-3), "");
    const std::string text = createRandStr(5000);
    EXPECT_EQ(text.size(), 5000u);
    EXPECT_EQ(text.find_first_not_of("0123456789abcdefghijklmnopqrstuvwxyABCDEFGHIJKLMNOPQRSTUVWXYZ"),
              std::string::npos);
    EXPECT_NE(createRandStr(16), createRandStr(16));
}

TEST(Cipher, Base64EndsAtTheFirstStrangeCharacter) {
    EXPECT_EQ(base64_encode("ab"), "YWI=");
    EXPECT_EQ(base64_decode("YWI="), "ab");
    EXPECT_EQ(base64_decode("YWJj\nYWJj"), "abc");
    // Padding isn't needed: three characters hold 18 bits, enough for two bytes.
    EXPECT_EQ(base64_decode("YWI"), "ab");
}
