// Counts taps in a row in a classic kitchen, to tell when the player means to throw something away. Plates and
// machines share the count; only a plate's taps must come quickly. What counts is when the finger came down: a slow
// game hears of it later, and of several taps at once.
#pragma once

class TapSeries {
  public:
    // Whether this tap throws away what the plate, which nobody wants, or the machine holds.
    bool onPlate(const void* plate, double time, float tapsToDrop);
    bool onMachine(const void* machine, float tapsToDrop);

    void served() { _count = 0, _plate = nullptr; }
    void restart() { _count = 0; }

  private:
    int _count = 0;
    double _until = 0;  // the next tap on the same plate must come before
    const void* _plate = nullptr;
    const void* _machine = nullptr;
};
