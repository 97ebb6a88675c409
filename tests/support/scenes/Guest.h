// Somebody behind the counter who shows what they would like, one thing of the shop's menu after the other.
#pragma once

#include <string>
#include <vector>

#include "engine/Node.h"
#include "frame/Prelude.h"

class Guest : public Node {
  public:
    static std::shared_ptr<Guest> create(std::vector<std::string> menu) { return make<Guest>(std::move(menu)); }
    bool init(std::vector<std::string> menu);

    bool wants(const std::string& item) const { return _wish == item; }
    void take(Node* picture);  // of what they want, which flies to them; then the next guest comes

  private:
    void arrive();
    std::vector<std::string> _menu;
    size_t _next = 0;
    std::string _wish;
};
