// Sparks, petals and bubbles from a property-list file; everything that the file says can be changed afterwards.
#pragma once

#include "engine/render/Frames.h"
#include "engine/render/Renderer.h"
#include "engine/stage/Node.h"

namespace engine {

class Particles : public Node {
  public:
    // Null when the file is missing or unreadable.
    static std::shared_ptr<Particles> create(const std::string& plist) { return make<Particles>(plist); }
    Particles();
    ~Particles() override;

    struct Varying {
        float value = 0;
        float variance = 0;
    };
    struct VaryingColor {
        std::array<float, 4> value{1, 1, 1, 1};
        std::array<float, 4> variance{};
    };
    enum class Positions { Free, Relative, Grouped };  // flying particles follow nobody, the node's parent, or the node

    struct Settings {
        int count = 0;
        float duration = -1;  // seconds of giving off, -1 for ever
        float rate = 0;       // particles a second; 0: count ÷ life
        Varying life, angle, startSize, endSize, startSpin, endSpin;
        VaryingColor startColor, endColor;
        Vec2 spread;  // of the place where they begin
        bool radial = false;
        Vec2 gravity;
        Varying speed, radialAcceleration, tangentialAcceleration;
        Varying startRadius, endRadius, turnsPerSecond;
        bool rotationIsDirection = false;
        Blend blend;
        Positions positions = Positions::Free;
    };
    Settings settings;

    bool init(const std::string& plist);
    void setPicture(const std::string& picture);
    void setFrame(FramePtr frame) { _frame = std::move(frame); }
    void setRemovesSelf(bool on) { _removesSelf = on; }  // when the last one is gone
    void start();                                        // anew
    void stop();                                         // no new ones; those in flight end
    int flying() const;
    void update(float seconds) override;

  protected:
    void onCleanup() override { scheduleUpdate(); }  // it plays on when it is added again
    void draw(Renderer& renderer, const DrawState& state) override;

  private:
    struct Particle;
    void giveOff();
    void move(Particle& particle, float seconds) const;
    FramePtr _frame;
    std::vector<Particle> _flying;
    float _elapsed = 0;
    float _owed = 0;
    bool _active = true;
    bool _removesSelf = false;
};

}  // namespace engine
