// A shop's counter as the sample world's tables describe it, open to play with. One guest after the other shows what
// to make next.
#pragma once

#include <string>

#include "engine/stage/Node.h"
#include "frame/Prelude.h"
#include "support/scenes/Guest.h"

class BareKitchen : public Node {
  public:
    static std::shared_ptr<BareKitchen> open(int shop);  // of the kind that this shop has

    std::string served;  // "202 9 "

  protected:
    static std::string tableOf(const char* stem);
    bool init(int shop);
    const Guest& guest() const { return *_guest; }
    void serve(const std::string& product, Node* picture);  // which flies to the guest

  private:
    void placeScenery();
    Guest* _guest = nullptr;
};
