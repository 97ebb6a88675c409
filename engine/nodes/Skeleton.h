// A jointed figure that plays the animations of its .json file, with the pictures of its .atlas.
// Several tracks play at once, the higher over the lower.
#pragma once

#include "engine/stage/Node.h"

namespace engine {

struct SkeletonData;  // a parsed pair of files, shared by all figures made from it

class Skeleton : public Node {
  public:
    // Null when a file is missing or unreadable.
    static std::shared_ptr<Skeleton> create(const std::string& json, const std::string& atlas, float scale = 1) {
        return make<Skeleton>(json, atlas, scale);
    }
    Skeleton();
    ~Skeleton() override;
    bool init(const std::string& json, const std::string& atlas, float scale);

    // An unknown name changes nothing and logs one line.
    bool setAnimation(int track, const std::string& name, bool loop);
    bool addAnimation(int track, const std::string& name, bool loop, float delay = 0);  // when the one before ends
    void clearTrack(int track);  // what it showed stays until something else plays
    void clearTracks();
    std::string animation(int track = 0) const;  // "" when nothing plays
    bool hasAnimation(const std::string& name) const;
    std::vector<std::string> animationNames() const;
    float duration(const std::string& name) const;  // 0 for an unknown name
    void setMix(const std::string& from, const std::string& to, float seconds);
    void setTimeScale(float scale) { _timeScale = scale; }
    float timeScale() const { return _timeScale; }
    bool setSkin(const std::string& skin);
    bool setAttachment(const std::string& slot, const std::string& attachment);  // "" takes it away
    void resetPose();

    // Called with the animation's name at the end of every turn, never for one that was replaced.
    void onComplete(std::function<void(const std::string& animation)> callback);
    void onEvent(std::function<void(const std::string& event, const std::string& animation)> callback);

    Size dataSize() const;  // "width" and "height" as the file has them
    Rect shownBox() const;  // around the pieces that show now, in the parent's space
    void update(float seconds) override;

    static void forgetFiles();  // figures on stage keep theirs

  protected:
    void onCleanup() override { scheduleUpdate(); }  // it plays on when it is added again
    void draw(Renderer& renderer, const DrawState& state) override;

  private:
    struct Player;
    std::shared_ptr<const SkeletonData> _data;
    std::unique_ptr<Player> _player;
    float _timeScale = 1;
};

}  // namespace engine
