// Something that shows how far a thing has come, 0 to 100.
#pragma once

namespace engine {

class HasPercent {
  public:
    virtual ~HasPercent() = default;
    virtual float percent() const = 0;
    virtual void setPercent(float percent) = 0;
};

}  // namespace engine
