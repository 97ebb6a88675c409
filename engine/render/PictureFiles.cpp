// Reads and writes the kinds of picture files. Files come from downloads too: a broken one gives an empty picture.
#include <jpeglib.h>
// After the library's own header.
#include <jerror.h>
#include <lz4hc.h>
#include <openssl/evp.h>
#include <png.h>
#include <zlib.h>

#include <csetjmp>

#include "engine/render/PictureFiles.h"

namespace engine::textures {
namespace {

constexpr uint32_t LongestSide = 16384;
constexpr uint64_t MostPixels = 8192 * 8192;

// How many pixels a byte of a file can hold at best: a short file can't ask for much memory.
constexpr uint64_t PngPixelsAByte = 8 * 1032;  // black and white ones, and zlib at its best
constexpr uint64_t JpegPixelsAByte = 8 * 64;   // a bit for each square of 8 × 8
// In LZ4 one more length byte stands for at most 255 bytes of output, and a pixel takes four.
constexpr double PackedPixelsAByte = 255 / 4.;

constexpr const char* WrongSize = "its size can't be true";

// To be asked before memory is taken for the pixels. 100 packed bytes allow 6375 pixels, so 80 ×
// 80 = 6400 is refused.
bool plausible(uint64_t width, uint64_t height, double mostPixels) {
    return width > 0 && height > 0 && width <= LongestSide && height <= LongestSide && width * height <= MostPixels &&
           double(width * height) <= mostPixels;
}

Pixels blank(uint32_t width, uint32_t height) {
    return {int(width), int(height), std::vector<uint8_t>(size_t(width) * height * 4)};
}

// --- PNG --------------------------------------------------------------------------------------------------------
void premultiply(std::vector<uint8_t>& rgba) {
    for (size_t i = 0; i < rgba.size(); i += 4) {
        const unsigned alpha = rgba[i + 3];
        if (alpha == 255) continue;
        // Adding 127 rounds to the nearest: 201 at alpha 128 gives 25855 / 255 = 101, where plain
        // division would give 100.
        for (size_t c = i; c < i + 3; ++c) rgba[c] = uint8_t((rgba[c] * alpha + 127) / 255);
    }
}

Pixels decodePng(std::string_view bytes, std::string& problem) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    Pixels pixels;
    // This first step reads just the header, so the claimed size is checked before blank takes
    // memory for it.
    if (png_image_begin_read_from_memory(&image, bytes.data(), bytes.size()) &&
        plausible(image.width, image.height, double(bytes.size() * PngPixelsAByte))) {
        image.format = PNG_FORMAT_RGBA;
        pixels = blank(image.width, image.height);
        if (!png_image_finish_read(&image, nullptr, pixels.rgba.data(), 0, nullptr)) pixels = {};
    }
    if (pixels.empty()) problem = *image.message ? image.message : WrongSize;
    // Needed when the size was refused, since libpng then still holds its reading state; after a
    // finished read it does nothing.
    png_image_free(&image);
    premultiply(pixels.rgba);
    return pixels;
}

// --- JPEG -------------------------------------------------------------------------------------------------------
struct JpegErrors : jpeg_error_mgr {
    jmp_buf back;
    char text[JMSG_LENGTH_MAX] = "";
};

// libjpeg requires that its error handler doesn't return. The jump goes to the setjmp in readJpeg,
// so it may be called just while that function runs.
void giveUp(j_common_ptr jpeg) {
    auto& errors = *static_cast<JpegErrors*>(jpeg->err);
    errors.format_message(jpeg, errors.text);
    longjmp(errors.back, 1);
}

// The library would make up what is missing of a file that is cut short.
void onWarning(j_common_ptr jpeg, int level) {
    // Warnings have level -1, mere traces 0 and more. Other warnings than these two are passed
    // over, and the picture is kept.
    const int code = jpeg->err->msg_code;
    if (level < 0 && (code == JWRN_JPEG_EOF || code == JWRN_HIT_MARKER)) giveUp(jpeg);
}

// Apart from its caller, so that nothing with a destructor lies between an error and its way back.
bool readJpeg(jpeg_decompress_struct& jpeg, JpegErrors& errors, std::string_view bytes, Pixels& pixels) {
    // Comes back here a second time, with 1, after giveUp. The pixels belong to the caller, so
    // their memory isn't lost by the jump.
    if (setjmp(errors.back)) return false;
    jpeg_create_decompress(&jpeg);
    jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    jpeg_read_header(&jpeg, TRUE);
    if (!plausible(jpeg.image_width, jpeg.image_height, double(bytes.size() * JpegPixelsAByte))) return false;
    // libjpeg-turbo fills in alpha 255 itself, so rows go straight into the picture and need no
    // premultiplying.
    jpeg.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg);
    pixels = blank(jpeg.output_width, jpeg.output_height);
    while (jpeg.output_scanline < jpeg.output_height) {
        JSAMPROW row = &pixels.rgba[size_t(jpeg.output_scanline) * pixels.width * 4];
        jpeg_read_scanlines(&jpeg, &row, 1);
    }
    return true;
}

Pixels decodeJpeg(std::string_view bytes, std::string& problem) {
    jpeg_decompress_struct jpeg{};
    JpegErrors errors{};
    jpeg.err = jpeg_std_error(&errors);
    errors.error_exit = giveUp;
    errors.emit_message = onWarning;
    Pixels pixels;
    const bool whole = readJpeg(jpeg, errors, bytes, pixels);
    // Runs after success, a refused size and an error alike. A refused size leaves the text empty,
    // which is how WrongSize is chosen below.
    jpeg_destroy_decompress(&jpeg);
    if (whole) return pixels;
    problem = *errors.text ? errors.text : WrongSize;
    return {};
}

// --- The packed form: this header, then the pixels in LZ4 --------------------------------------------------------
struct PackedHeader {
    char magic[4] = {'T', 'E', 'X', '2'};
    uint32_t width = 0;
    uint32_t height = 0;
    uint32_t size = 0;      // of the compressed pixels
    uint32_t checksum = 0;  // of them; also where the cipher starts
    uint32_t enciphered = 0;
};

// Used by reading and writing without a lock, so it has to be set before other threads do either.
std::array<uint32_t, 4> atlasKey;

uint32_t checksum(const std::string& data) {
    return uint32_t(crc32_z(0, reinterpret_cast<const Bytef*>(data.data()), data.size()));
}

// Enciphers or deciphers: the same step.
bool cipher(std::string& data, uint32_t nonce) {
    // The counter block starts with the nonce, its other words zero. Counter mode XORs a key
    // stream onto the data, so the length stays the same and a second run undoes the first.
    const std::array<uint32_t, 4> start{nonce};
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    auto* bytes = reinterpret_cast<unsigned char*>(data.data());
    int length = 0;
    return EVP_EncryptInit_ex(context.get(), EVP_aes_128_ctr(), nullptr,
                              reinterpret_cast<const unsigned char*>(atlasKey.data()),
                              reinterpret_cast<const unsigned char*>(start.data())) == 1 &&
           EVP_EncryptUpdate(context.get(), bytes, &length, bytes, int(data.size())) == 1;
}

}  // namespace

std::vector<PackedPixels> readPacked(std::string_view bytes, std::string& problem) {
    const auto refuse = [&](const char* why) {
        problem = why;
        return std::vector<PackedPixels>();
    };
    std::vector<PackedPixels> pages;
    while (!bytes.empty()) {
        PackedHeader header;
        // The magic is compared with the header's default before memcpy overwrites it, and before
        // the length is checked, so a foreign file is called no picture rather than cut short.
        if (!bytes.starts_with(std::string_view(header.magic, sizeof header.magic))) return refuse("it is no picture");
        if (bytes.size() < sizeof header) return refuse("it is cut short");
        std::memcpy(&header, bytes.data(), sizeof header);
        bytes.remove_prefix(sizeof header);
        if (header.size > bytes.size()) return refuse("it is cut short");
        // The LZ4 limit also keeps the size within an int, to which cipher and unpack convert it.
        if (!plausible(header.width, header.height, header.size * PackedPixelsAByte) ||
            header.size > LZ4_MAX_INPUT_SIZE)
            return refuse(WrongSize);
        std::string data(bytes.substr(0, header.size));
        bytes.remove_prefix(header.size);
        // The checksum is of the compressed bytes before enciphering, so deciphering must come
        // first; a wrong key shows up as a wrong sum. One bad page refuses the whole file, also
        // the pages already read.
        if ((header.enciphered && !cipher(data, header.checksum)) || checksum(data) != header.checksum)
            return refuse(header.enciphered ? "it is damaged, or has another key" : "it is damaged");
        pages.push_back({int(header.width), int(header.height), std::move(data)});
    }
    return pages;
}

Pixels decode(std::string_view bytes, std::string& problem) {
    if (bytes.starts_with("\x89PNG")) return decodePng(bytes, problem);
    if (bytes.starts_with("\xff\xd8")) return decodeJpeg(bytes, problem);
    // Whatever is neither PNG nor JPEG is taken for the packed form. All its pages are checked,
    // but the first alone is unpacked.
    const std::vector<PackedPixels> pages = readPacked(bytes, problem);
    if (pages.empty()) return {};
    Pixels pixels = pages.front().unpack();
    if (pixels.empty()) problem = "its pixels can't be unpacked";
    return pixels;
}

std::vector<PackedPixels> readPacked(std::string_view bytes) {
    std::string unread;
    return readPacked(bytes, unread);
}

Pixels decode(std::string_view bytes) {
    std::string unread;
    return decode(bytes, unread);
}

std::string encodePng(const Pixels& pixels) {
    if (pixels.empty()) return {};
    std::vector<uint8_t> plain = pixels.rgba;
    bool opaque = true;
    for (size_t i = 0; i < plain.size(); i += 4) {
        const unsigned alpha = plain[i + 3];
        if (alpha == 255) continue;
        opaque = false;
        // PNG wants colours that aren't premultiplied: 100 at alpha 128 becomes 199. Colour
        // brighter than its alpha, such as 200 at 100, would give 510 and is cut to 255; at alpha
        // 0 the colour is dropped, which also avoids dividing by zero.
        for (size_t c = i; c < i + 3; ++c) plain[c] = alpha ? uint8_t(std::min(255u, plain[c] * 255 / alpha)) : 0;
    }
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = pixels.width;
    image.height = pixels.height;
    image.format = PNG_FORMAT_RGBA;
    if (opaque) {  // without an alpha channel
        // Closes up in place from the front: the target never runs ahead of the source, so no
        // unread pixel is lost. The second pixel moves from 4 to 3 and overlaps itself, hence
        // memmove.
        for (size_t from = 0, to = 0; from < plain.size(); from += 4, to += 3)
            std::memmove(&plain[to], &plain[from], 3);
        image.format = PNG_FORMAT_RGB;
    }
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    // Room for the largest possible result; writing sets size to what was really used.
    std::string bytes(size, '\0');
    if (!png_image_write_to_memory(&image, bytes.data(), &size, 0, plain.data(), 0, nullptr)) return {};
    bytes.resize(size);
    return bytes;
}

void setAtlasKey(uint32_t a, uint32_t b, uint32_t c, uint32_t d) { atlasKey = {a, b, c, d}; }

std::string encodePacked(const Pixels& pixels) {
    if (pixels.empty()) return {};
    PackedHeader header;
    header.width = pixels.width;
    header.height = pixels.height;
    const int size = int(pixels.rgba.size());
    std::string data(size_t(LZ4_compressBound(size)), '\0');
    // LZ4 returns 0 on failure, which leaves data empty and is caught below. The checksum must be
    // taken after this and before cipher, as readPacked undoes the steps in reverse.
    data.resize(size_t(LZ4_compress_HC(reinterpret_cast<const char*>(pixels.rgba.data()), data.data(), size,
                                       int(data.size()), LZ4HC_CLEVEL_DEFAULT)));
    header.size = uint32_t(data.size());
    header.checksum = checksum(data);
    header.enciphered = atlasKey != std::array<uint32_t, 4>{};
    if (data.empty() || (header.enciphered && !cipher(data, header.checksum))) return {};
    return std::string(reinterpret_cast<const char*>(&header), sizeof header) + data;
}

}  // namespace engine::textures

engine::Pixels engine::PackedPixels::unpack(std::vector<uint8_t> room) const {
    Pixels pixels{width, height, std::move(room)};
    // The buffer handed in as room is used again, so one of enough capacity spares an allocation.
    pixels.rgba.resize(size_t(width) * height * 4);
    const int size = int(pixels.rgba.size());
    // The result is the number of bytes written, or negative for broken data. Fewer than the whole
    // picture is a failure too, or old content of room could show.
    if (LZ4_decompress_safe(data.data(), reinterpret_cast<char*>(pixels.rgba.data()), int(data.size()), size) != size)
        return {};
    return pixels;
}
