// Counts taps in a row in a classic kitchen, to tell when the player means to throw something away. Plates and
// machines share the count; only a plate's taps must come quickly.
#pragma once

class TapSeries {
  public:
    // Whether this tap throws away what the plate, which nobody wants, or the machine holds.
    bool onPlate(const void* plate, float tapsToDrop);
    bool onMachine(const void* machine, float tapsToDrop);

    void served() { _count = 0, _plate = nullptr; }
    void restart() { _count = 0; }
    void pass(float seconds) { _window -= seconds; }

  private:
    int _count = 0;
    float _window = 0;  // seconds left for the next tap on the same plate
    const void* _plate = nullptr;
    const void* _machine = nullptr;
};
