// The number of shop coins that the player picks to exchange: plus and minus, which go faster while they are held.
#pragma once

struct ExchangeAmount {
    struct Hold {
        bool isHeld = false;
        int frames = 0;

        bool hasStepped() const { return frames >= FramesPerStep; }  // letting go is then no click
    };
    static constexpr int FramesPerStep = 10;

    int exchangeNum = 0;
    bool isAddLocked = false;
    Hold add, reduce;

    // Each takes the coins that the player owns.
    void plus(int owned);
    void minus(int owned);  // from 0 to all
    void all(int owned);
    void stepHolds(int owned);  // once a frame
};
