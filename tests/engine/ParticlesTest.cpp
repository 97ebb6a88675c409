/*
 * Checks how particles are born, move, fade and die by writing a small property list and advancing
 * time by hand. Each test turns a map of values into a file, loads it through the fixture and
 * drives the node by update or by the director. It then reads the number in flight or the quads
 * that a recording renderer takes from a visit. Time passes only in those steps, so ages,
 * positions and counts can be worked out beforehand.
 */
#include "engine/nodes/Particles.h"

#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "engine/system/Files.h"
#include "support/RecordingRenderer.h"
#include "support/TemporaryFolder.h"

using namespace engine;

namespace {

// A 1 × 1 white picture, packed by gzip.
constexpr const char* Embedded =
    "H4sIAAAAAAACA+sM8HPn5ZLiYmBg4PX0cAkC0owgzMEEJCeUB98DUjyeLo4hFXOSf/z/b8/A+o/pH+97tx1AcQZPVz+XdU4JTQD5xP3JRQAAAA==";

// Values go in unescaped and unchecked, which lets a test store "nan" or nothing at all where a
// number belongs. Only keys that start with "texture" are typed as strings.
std::string plist(std::map<std::string, std::string> values) {
    std::string text = "<plist version=\"1.0\"><dict>";
    for (const auto& [key, value] : values) {
        const std::string type = key.starts_with("texture") ? "string" : "real";
        text += "<key>" + key + "</key><" + type + ">" + value + "</" + type + ">";
    }
    return text + "</dict></plist>";
}

class Sparks : public testing::Test {
  protected:
    Sparks() {
        director::reset();
        files::setRoot(folder.path);
        files::setSearchPaths({""});
        folder.put("dot.png", textures::encodePng({8, 4, std::vector<uint8_t>(8 * 4 * 4, 255)}));
    }
    std::shared_ptr<Particles> create(std::map<std::string, std::string> values) {
        folder.put("sparks.plist", plist(std::move(values)));
        // Each call writes the same file name again, so remembered lookups are dropped between
        // writing and loading.
        files::forgetLookups();
        return Particles::create("sparks.plist");
    }
    // Draws the node with its children once, without advancing time, and gives one centre for each
    // quad.
    static std::vector<Vec2> centers(Node& node) {
        RecordingRenderer renderer;
        node.visit(renderer, {});
        std::vector<Vec2> all;
        for (const auto& quad : renderer.quads()) all.push_back(quad.center());
        return all;
    }
    TemporaryFolder folder;
};

// Ten particles that live 1 s make ten births a second, so 0.1 s brings one. A finish size of -1
// keeps the start size.
const std::map<std::string, std::string> Upwards{
    {"maxParticles", "10"},    {"particleLifespan", "1"},    {"angle", "90"},
    {"speed", "100"},          {"startParticleSize", "8"},   {"startColorAlpha", "1"},
    {"finishColorAlpha", "0"}, {"finishParticleSize", "-1"}, {"textureFileName", "dot.png"}};

}  // namespace

TEST_F(Sparks, FlyAsTheFileSays) {
    const auto sparks = create(Upwards);
    ASSERT_TRUE(sparks);
    sparks->update(0.1f);
    sparks->stop();
    sparks->update(0.4f);
    RecordingRenderer renderer;
    sparks->visit(renderer, {});
    ASSERT_EQ(renderer.quads().size(), 1u);
    const auto quad = renderer.quads()[0];
    // The one particle is 0.1 + 0.4 = 0.5 s old: it has risen 100 × 0.5 = 50, and its alpha is
    // halfway from 1 to 0. The 8 × 4 picture sets the height to half the width.
    EXPECT_NEAR(quad.center().y, 50, 0.01f);
    EXPECT_NEAR(quad.box().width, 8, 0.01f);
    EXPECT_NEAR(quad.box().height, 4, 0.01f);
    EXPECT_NEAR(quad.color().a, 128, 1);
    sparks->update(0.6f);
    EXPECT_EQ(sparks->flying(), 0);
}

TEST_F(Sparks, CanBeChangedAndEndByThemselves) {
    const auto sparks = create(Upwards);
    sparks->settings.count = 4;
    sparks->settings.duration = 0.5f;
    sparks->settings.gravity = {0, -1000};
    sparks->setRemovesSelf(true);
    director::replaceScene(Scene::create());
    runningScene()->addChild(sparks);
    int most = 0;
    for (int i = 0; i < 60; ++i) {
        director::step(1 / 60.f);
        most = std::max(most, sparks->flying());
    }
    // Four births a second for 0.5 s make two.
    EXPECT_EQ(most, 2);
    EXPECT_LT(centers(*sparks).at(0).y, 0);
    for (int i = 0; i < 60; ++i) director::step(1 / 60.f);
    EXPECT_EQ(sparks->parent(), nullptr);
    director::reset();
}

TEST_F(Sparks, FollowNobodyTheParentOrTheNode) {
    using enum Particles::Positions;
    // The particle is born at x 10 without speed, then the parent moves to 100 and the node to 15.
    // Free stays at 10, Relative moves with the parent to 100 + 10, and Grouped also follows the
    // node to 100 + 15.
    for (const auto& [positions, seen] :
         std::map<Particles::Positions, float>{{Free, 10}, {Relative, 110}, {Grouped, 115}}) {
        const auto parent = Node::create();
        const auto sparks = parent->addChild(create(Upwards));
        sparks->settings.positions = positions;
        sparks->settings.speed = {};
        sparks->setX(10);
        sparks->update(0.1f);
        parent->setX(100);
        sparks->setX(15);
        EXPECT_NEAR(centers(*parent).at(0).x, seen, 0.01f);
    }
}

TEST_F(Sparks, TakeEmbeddedPicturesAndSurviveBrokenFiles) {
    auto values = Upwards;
    values.erase("textureFileName");
    values["textureImageData"] = Embedded;
    const auto sparks = create(values);
    sparks->update(0.5f);
    EXPECT_EQ(centers(*sparks).size(), 5u);

    EXPECT_EQ(Particles::create("none.plist"), nullptr);
    std::string logged;
    log::setSink([&](log::Level, std::string_view line) { logged = line; });
    auto endless = Upwards;
    // Ten thousand particles growing to 4000 are refused as a whole, while the single odd values
    // below must still give a node.
    endless["maxParticles"] = "10000";
    endless["finishParticleSize"] = "4000";
    EXPECT_EQ(create(endless), nullptr);
    EXPECT_THAT(logged, testing::HasSubstr("sparks.plist"));
    for (const auto& [key, value] : Upwards) {
        for (const char* other : {"", "-1e30", "nan", "x"}) {
            auto broken = Upwards;
            broken[key] = other;
            const auto odd = create(broken);
            ASSERT_TRUE(odd);
            for (int i = 0; i < 9; ++i) odd->update(0.3f);
            centers(*odd);
        }
    }
    // The sink writes to a local string, so it must be replaced before the test returns.
    log::setSink({});
}

TEST_F(Sparks, FlyOnWhenTheyAreAddedAgain) {
    director::replaceScene(Scene::create());
    const auto sparks = create(Upwards);
    runningScene()->addChild(sparks)->removeFromParent();
    runningScene()->addChild(sparks);
    director::step(0.5f);
    EXPECT_EQ(sparks->flying(), 5);
    director::reset();
}
