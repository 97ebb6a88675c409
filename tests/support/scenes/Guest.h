// Somebody behind the counter who shows what they would like, one thing of the shop's menu after the other.
#pragma once

#include <string>
#include <vector>

#include "engine/stage/Node.h"
#include "frame/Prelude.h"
#include "level/CustomerClass.h"

class Guest : public Node {
  public:
    static std::shared_ptr<Guest> create(std::vector<int> menu) { return make<Guest>(std::move(menu)); }
    bool init(std::vector<int> menu);

    const std::shared_ptr<CustomerClass>& customer() const { return _customer; }  // the same one for all who come
    bool wants(const std::string& item) const;
    void take(Node* picture);  // of what they want, which flies to them; then the next guest comes

  private:
    void arrive();
    std::vector<int> _menu;
    size_t _next = 0;
    std::shared_ptr<CustomerClass> _customer = std::make_shared<CustomerClass>();
};
