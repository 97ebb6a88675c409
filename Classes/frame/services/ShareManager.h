// Hands a picture to the app's Java side, which shares it, and hears when that is done.
#pragma once

#include <functional>
#include <string>

class ShareManager {
  public:
    static ShareManager* getInstance();
    static std::string targetName(int index);  // of the share buttons, from the left; "" for any other

    // Nothing happens without the file. The callback stays, and runs at every report, until the next share.
    void shareImage(const std::string& path, const std::string& target, std::function<void()> callback);
    void shareSuccess() const;

  private:
    std::function<void()> _shareCallback;
};

void share_game();  // whatever the Java side chooses
