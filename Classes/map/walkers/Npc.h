// Somebody on the way through the town: goes from cell to cell along a line of the roads, and is gone at its end.
#pragma once

#include "engine/nodes/Skeleton.h"
#include "map/rules/Land.h"

class NpcMgr;

class Npc : public Node {
  public:
    void setUp(std::weak_ptr<NpcMgr> manager, int serial, std::string line, Vec2 cell);
    virtual void startMove();

    int moveId() const { return _moveId; }
    Skeleton& figure() const { return *_spine; }

  protected:
    // False without the figure's files. The scale is a part of the unit height.
    bool initFigure(int moveId, float scale, const std::string& animation);
    void move();
    virtual void changeAnim() = 0;
    void play(const std::string& animation);  // unless it plays already

    std::weak_ptr<NpcMgr> _mgr;
    int _serial = 0;
    float _speed = 0;  // points of the map a second
    Vec2 _curCell, _nextCell, _dir;

  private:
    void arrive();

    int _moveId = 0;
    std::string _lineName;
    CellSet _trail;
    Skeleton* _spine = nullptr;
    std::string _curAnim;
};

class Car : public Npc {
  public:
    bool init(int moveId);

  private:
    void changeAnim() override;
};

// Some run, and some stop to greet whom they meet.
class Walker : public Npc {
  public:
    bool init(int moveId);
    void startMove() override;
    void update(float seconds) override;

    static bool canRun(int moveId);         // whether its figure has the movements; the table says whether it does
    bool meets(const Walker& other) const;  // head-on, and for the first time

  private:
    void changeAnim() override;
    void greet(int partner);

    bool _running = false;
    bool _greeting = false;
    std::vector<int> _greeted;
};
