/*
 * Reads a particle effect from a plist and plays it. init() collects the file's keys as strings,
 * turns them into `settings` and finds the picture. Each update() gives off the births that are
 * due, moves the flying particles and drops those whose life is over; draw() writes one quad for
 * each that is left. giveOff() picks a particle's random values once and turns its end values into
 * changes per second, which move() adds up.
 */
#include "engine/nodes/Particles.h"

#include <openssl/evp.h>
#include <zlib.h>

#include <numbers>
#include <pugixml.hpp>

#include "engine/base/Log.h"
#include "engine/base/Luck.h"
#include "engine/base/Missing.h"
#include "engine/system/Files.h"

namespace engine {

namespace {

constexpr float Degree = std::numbers::pi_v<float> / 180;
constexpr int MostParticles = 10000;
constexpr size_t LargestPicture = 16 << 20;  // in bytes, unpacked
constexpr double LargestCover = 2.5e8;       // of all together, in square points: a phone's screen 2000 times over
constexpr uint16_t SourceAlpha = 0x0302;     // GL_SRC_ALPHA

float around(Particles::Varying varying) { return varying.value + varying.variance * (2 * luck::looks().part() - 1); }

std::array<float, 4> colorAround(const Particles::VaryingColor& color) {
    std::array<float, 4> result{};
    for (size_t i = 0; i < 4; ++i) result[i] = std::clamp(around({color.value[i], color.variance[i]}), 0.f, 1.f);
    return result;
}

Vec2 direction(float degrees) { return {std::cos(degrees * Degree), std::sin(degrees * Degree)}; }

// --- The file --------------------------------------------------------------------------------------------------------

using Values = std::unordered_map<std::string, std::string>;

float number(const Values& values, const std::string& key, float otherwise = 0) {
    const auto found = values.find(key);
    if (found == values.end()) return otherwise;
    // Text that isn't a number reads as 0, while infinite or undefined values fall back to
    // `otherwise`. The limit keeps results small enough for the conversions to int.
    const float result = std::strtof(found->second.c_str(), nullptr);
    return std::isfinite(result) ? std::clamp(result, -1e6f, 1e6f) : otherwise;
}

Particles::VaryingColor color(const Values& values, const std::string& key) {
    Particles::VaryingColor result;
    const std::array<std::string, 4> parts{"Red", "Green", "Blue", "Alpha"};
    for (size_t i = 0; i < 4; ++i) {
        result.value[i] = number(values, key + parts[i], 1);
        result.variance[i] = number(values, key + "Variance" + parts[i]);
    }
    return result;
}

Particles::Settings settingsFrom(const Values& values) {
    const auto varying = [&](const std::string& key, const std::string& variance = {}) {
        return Particles::Varying{number(values, key), number(values, variance.empty() ? key + "Variance" : variance)};
    };
    Particles::Settings result;
    result.count = int(std::clamp(number(values, "maxParticles"), 0.f, float(MostParticles)));
    result.duration = number(values, "duration", -1);
    result.rate = number(values, "emissionRate");
    result.life = varying("particleLifespan");
    result.angle = varying("angle");
    result.startSize = varying("startParticleSize");
    result.endSize = varying("finishParticleSize");
    result.startSpin = varying("rotationStart");
    result.endSpin = varying("rotationEnd");
    result.startColor = color(values, "startColor");
    result.endColor = color(values, "finishColor");
    result.spread = {number(values, "sourcePositionVariancex"), number(values, "sourcePositionVariancey")};
    result.radial = number(values, "emitterType") == 1;
    result.gravity = {number(values, "gravityx"), number(values, "gravityy")};
    result.speed = varying("speed");
    result.radialAcceleration = varying("radialAcceleration", "radialAccelVariance");
    result.tangentialAcceleration = varying("tangentialAcceleration", "tangentialAccelVariance");
    result.startRadius = varying("maxRadius");
    result.endRadius = varying("minRadius");
    result.turnsPerSecond = varying("rotatePerSecond");
    result.rotationIsDirection = number(values, "rotationIsDir") != 0;
    result.blend.source = uint16_t(number(values, "blendFuncSource", 1));
    result.blend.destination = uint16_t(number(values, "blendFuncDestination", result.blend.destination));
    // All pictures have their alpha in their colours already.
    if (result.blend.source == SourceAlpha) result.blend.source = 1;
    const int positions = int(number(values, "positionType"));
    if (positions == 1 || positions == 2) result.positions = Particles::Positions(positions);
    return result;
}

// What they cover when all fly at their largest.
double coverOf(const Particles::Settings& settings) {
    // The sign of a variance doesn't matter, as around() goes both ways. 100 particles with a
    // start size of 50, its variance 10, and an end size of 20 cover 100 * 60 * 60 = 360000.
    const auto largest = [](Particles::Varying size) { return double(size.value) + std::abs(size.variance); };
    const double side = std::max({0., largest(settings.startSize), largest(settings.endSize)});
    return settings.count * side * side;
}

std::string fromBase64(std::string text) {
    std::erase_if(text, [](char c) { return std::isspace(static_cast<unsigned char>(c)); });
    std::string bytes(text.size() / 4 * 3, '\0');
    // Padding comes out as zero bytes: "QQ==" gives an A and two zeros, which stay at the end. A
    // text that can't be decoded gives -1 and so an empty string.
    const int size = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                                     reinterpret_cast<const unsigned char*>(text.data()), int(text.size()));
    bytes.resize(size_t(std::max(size, 0)));
    return bytes;
}

std::string unzipped(const std::string& bytes) {
    std::string result;
    z_stream stream{};
    if (inflateInit2(&stream, MAX_WBITS + 32) != Z_OK) return result;
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = uInt(bytes.size());
    std::array<char, 16384> part;
    // Ends with the stream, on an error or when the input runs out, and what was unpacked until
    // then is returned. The size is checked before each part, so the last one may pass the limit.
    for (int state = Z_OK; state == Z_OK && result.size() < LargestPicture;) {
        stream.next_out = reinterpret_cast<Bytef*>(part.data());
        stream.avail_out = uInt(part.size());
        state = inflate(&stream, Z_NO_FLUSH);
        result.append(part.data(), part.size() - stream.avail_out);
    }
    inflateEnd(&stream);
    return result;
}

// A picture inside the particle file, shared by all who play that file now.
std::shared_ptr<Texture> embedded(const std::string& plist, const std::string& data) {
    // Weak, so the map keeps no texture alive: once the last user of one is gone, the next effect
    // decodes the picture again.
    static std::unordered_map<std::string, std::weak_ptr<Texture>> known;
    if (std::shared_ptr<Texture> texture = known[plist].lock()) return texture;
    const std::string bytes = fromBase64(data);
    Pixels pixels = textures::decode(bytes.starts_with("\x1f\x8b") ? unzipped(bytes) : bytes);
    if (pixels.empty()) return nullptr;
    auto texture = std::make_shared<Texture>(std::move(pixels));
    known[plist] = texture;
    return texture;
}

FramePtr pictureFrom(const std::string& plist, const Values& values) {
    const auto text = [&](const char* key) {
        const auto found = values.find(key);
        return found == values.end() ? std::string() : found->second;
    };
    const std::string name = text("textureFileName"), data = text("textureImageData");
    // A frame of that name comes first, then a file beside the plist, then a file under the plain
    // name, and last the picture inside the plist.
    if (!name.empty()) {
        if (FramePtr frame = frames::get(name)) return frame;
        // For "fx/fire.plist" this puts "fx/" before the name. Without a slash find_last_of()
        // returns npos, and npos + 1 is 0, so nothing goes before it.
        const std::string beside = plist.substr(0, plist.find_last_of('/') + 1) + name;
        if (std::shared_ptr<Texture> texture = textures::load(files::exists(beside) ? beside : name)) {
            return frames::whole(std::move(texture));
        }
    }
    if (std::shared_ptr<Texture> texture = data.empty() ? nullptr : embedded(plist, data)) {
        return frames::whole(std::move(texture));
    }
    log::warn("%s: no picture for its particles", plist);
    missing::note("frame", name + " of " + plist);
    return nullptr;
}

}  // namespace

// The changes are per second. `velocity` and the two accelerations serve particles that fly
// freely, the fields from `angle` to `growing` those that circle; giveOff() fills one group and
// leaves the other at 0.
struct Particles::Particle {
    float life;
    Vec2 position;  // from where the node was at its birth
    Vec2 birth;     // where that was, in the world or in the parent
    Vec2 velocity;
    float radialAcceleration, tangentialAcceleration;
    float angle, turning, radius, growing;  // when they circle
    float size, sizeChange;
    float spin, spinChange;
    std::array<float, 4> color, colorChange;
};

Particles::Particles() = default;
Particles::~Particles() = default;

bool Particles::init(const std::string& plist) {
    pugi::xml_document document;
    const std::string text = files::read(plist);
    // pugixml keeps what it read before an error; the reset drops it, so that a broken file ends
    // like an empty one.
    if (!document.load_buffer(text.data(), text.size())) document.reset();
    Values values;
    for (const pugi::xml_node key : document.child("plist").child("dict").children("key")) {
        const pugi::xml_node value = key.next_sibling();
        // A true element has no text and is stored as "1"; a false one becomes an empty string,
        // which number() reads as 0.
        values[key.text().get()] = std::string_view(value.name()) == "true" ? "1" : value.text().get();
    }
    if (values.empty()) {
        missing::note("particles", plist);
        return false;
    }
    settings = settingsFrom(values);
    if (coverOf(settings) > LargestCover) {
        log::warn("%s: its particles are too many and too large", plist);
        return false;
    }
    _frame = pictureFrom(plist, values);
    scheduleUpdate();
    return true;
}

void Particles::setPicture(const std::string& picture) { setFrame(frames::picture(picture)); }

int Particles::flying() const { return int(_flying.size()); }

void Particles::start() {
    _flying.clear();
    _elapsed = _owed = 0;
    _active = true;
}

void Particles::stop() { _active = false; }

void Particles::giveOff() {
    const Settings& s = settings;
    Particle it{};
    it.life = std::max(0.01f, around(s.life));
    it.position = {around({0, s.spread.x}), around({0, s.spread.y})};
    // A free particle remembers a place in the world and stays behind when the node moves. The
    // others note the node's place in its parent, which draw() uses for Relative alone.
    it.birth = s.positions == Positions::Free ? toWorld({}) : position();
    const float angle = around(s.angle);
    if (s.radial) {
        it.angle = angle;
        it.turning = around(s.turnsPerSecond);
        it.radius = around(s.startRadius);
        it.growing = (around(s.endRadius) - it.radius) / it.life;
    } else {
        it.velocity = direction(angle) * around(s.speed);
        it.radialAcceleration = around(s.radialAcceleration);
        it.tangentialAcceleration = around(s.tangentialAcceleration);
    }
    it.size = std::max(0.f, around(s.startSize));
    // A negative end size keeps the start size, as `sizeChange` stays 0.
    if (s.endSize.value >= 0) it.sizeChange = (std::max(0.f, around(s.endSize)) - it.size) / it.life;
    it.spin = around(s.startSpin);
    it.spinChange = (around(s.endSpin) - it.spin) / it.life;
    // draw() turns by the negative spin, so -angle points the picture's right side along the
    // angle.
    if (s.rotationIsDirection) it.spin = -angle, it.spinChange = 0;
    it.color = colorAround(s.startColor);
    const std::array<float, 4> last = colorAround(s.endColor);
    for (size_t i = 0; i < 4; ++i) it.colorChange[i] = (last[i] - it.color[i]) / it.life;
    _flying.push_back(it);
}

void Particles::update(float seconds) {
    if (_active) {
        // Without a rate, births just replace what dies: 100 particles that live 2 seconds make 50
        // a second.
        const float rate =
            settings.rate > 0 ? settings.rate : float(settings.count) / std::max(0.01f, settings.life.value);
        // Fractions of a birth carry over: 50 a second owe 0.83 after a sixtieth of a second and
        // 1.67 after two, which gives off one and keeps 0.67. The limit stops the debt from piling
        // up while all places are taken.
        _owed = std::min(_owed + rate * seconds, float(settings.count));
        for (; _owed >= 1 && flying() < settings.count; --_owed) giveOff();
        _elapsed += seconds;
        if (settings.duration >= 0 && _elapsed >= settings.duration) stop();
    }
    for (Particle& it : _flying) move(it, seconds);
    std::erase_if(_flying, [](const Particle& it) { return it.life <= 0; });
    // Comes last, because leaving the parent may release this node.
    if (_removesSelf && !_active && _flying.empty()) removeFromParent();
}

void Particles::move(Particle& it, float seconds) const {
    it.life -= seconds;
    if (settings.radial) {
        it.angle += it.turning * seconds;
        it.radius += it.growing * seconds;
        // The angle points from the particle to the centre, hence the minus.
        it.position = -direction(it.angle) * it.radius;
    } else {
        const float distance = it.position.length();
        // At the very centre there is no outward direction, and dividing by 0 would spoil the
        // position for good. The tangential direction is the outward one turned a quarter to the
        // left.
        const Vec2 outward = distance > 0 ? it.position / distance : Vec2{};
        it.velocity += (outward * it.radialAcceleration + Vec2{-outward.y, outward.x} * it.tangentialAcceleration +
                        settings.gravity) *
                       seconds;
        it.position += it.velocity * seconds;
    }
    it.size = std::max(0.f, it.size + it.sizeChange * seconds);
    it.spin += it.spinChange * seconds;
    for (size_t i = 0; i < 4; ++i) it.color[i] += it.colorChange[i] * seconds;
}

void Particles::draw(Renderer& renderer, const DrawState& state) {
    if (!_frame || _flying.empty() || state.tint.a == 0) return;
    Paint paint;
    paint.texture = _frame->texture.get();
    paint.blend = settings.blend;
    const Rect part = _frame->part();
    const std::array<Vec2, 4> uv = _frame->corners();
    // `size` is the width of the whole picture: one of 64 by 32 at size 20 is drawn 20 by 10.
    const float tall = _frame->original.height / _frame->original.width;
    // Their births lie in the world or in the parent, whose transform is this node's without its own.
    const Affine& local = localTransform();
    // A node scaled to nothing has no inverse, so its own transform stands in.
    const Affine parent = local.determinant() != 0 ? state.world * local.inverse() : state.world;

    // Room is asked for exactly this many quads, so the loop must write four corners for each
    // particle and skip none.
    Vertex* vertex = renderer.quads(paint, _flying.size());
    for (const Particle& it : _flying) {
        // Turn and scale come from the node as it is now; only the origin is replaced by the
        // birth's. In any other mode it stays too, so the particles move along with the node.
        Affine place = state.world;
        if (settings.positions == Positions::Free) place.tx = it.birth.x, place.ty = it.birth.y;
        if (settings.positions == Positions::Relative) {
            const Vec2 birth = parent.apply(it.birth);
            place.tx = birth.x, place.ty = birth.y;
        }
        const Vec2 right = direction(-it.spin) * it.size, up = Vec2{-right.y, right.x} * tall;
        // `part` is in fractions of the whole picture, whose middle lies on the particle: a part
        // that begins at 0.25 and is 0.5 wide reaches from -5 to 5 at size 20.
        const Vec2 corner = it.position + right * (part.x - 0.5f) + up * (part.y - 0.5f);
        const Vec2 along = right * part.width, high = up * part.height;
        // The changes can carry a colour slightly past 0 or 1, and only here is it held back.
        const auto shade = [&](size_t i, uint8_t of) {
            return uint8_t(std::clamp(it.color[i], 0.f, 1.f) * float(of) + 0.5f);
        };
        const Color color = premultiplied(
            {shade(0, state.tint.r), shade(1, state.tint.g), shade(2, state.tint.b), shade(3, state.tint.a)});
        *vertex++ = {place.apply(corner), uv[0], color};
        *vertex++ = {place.apply(corner + along), uv[1], color};
        *vertex++ = {place.apply(corner + along + high), uv[2], color};
        *vertex++ = {place.apply(corner + high), uv[3], color};
    }
}

}  // namespace engine
