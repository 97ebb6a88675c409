// The outlines by which the buildings of a town are tapped.
#pragma once

#include "data/DataMgr.h"
#include "frame/basics/Polygon.h"

struct ColliderData {
    std::string name;      // "tile12", or "preTile3" for a run-down building
    std::string collider;  // its corners: x,y|x,y|...
};

class ColliderDataMgr : public DataMgr<ColliderDataMgr, ColliderData> {
  public:
    void init();
    std::shared_ptr<ColliderData> getDataById(const std::string& name) const;

    // Whether the point belongs to the thing; it is given in parts of its picture's box, from the lower left corner.
    bool isContains(const std::string& name, Vec2 point, bool unknown) const;

  private:
    std::map<std::string, Polygon> outlines;  // of two rows for one name, the later counts
};
