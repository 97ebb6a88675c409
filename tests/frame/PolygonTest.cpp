/*
 * Points are tested against a square, an arrow with a notch and a triangle; the border belongs to
 * the inside.
 */
#include "frame/basics/Polygon.h"

TEST(Polygon, HoldsWhatLiesInsideAndOnItsBorder) {
    const Polygon square({{0, 0}, {10, 0}, {10, 10}, {0, 10}});
    for (const Vec2 p : {Vec2{5, 5}, {10, 5}, {0, 0}, {5, 10}}) EXPECT_TRUE(square.contains(p)) << p.x << ' ' << p.y;
    // Two points are level with a side but beside it, and the last is outside by a hair: there is
    // no tolerance.
    for (const Vec2 p : {Vec2{11, 5}, {5, -0.5f}, {-1, 0}, {-1, 10}, {5, 10.00001f}})
        EXPECT_FALSE(square.contains(p)) << p.x << ' ' << p.y;

    const Polygon arrow({{0, 0}, {10, 5}, {0, 10}, {4, 5}});
    EXPECT_TRUE(arrow.contains({6, 5}));
    EXPECT_FALSE(arrow.contains({2, 5}));  // between the barbs
}

TEST(Polygon, NeedsThreePointsToChange) {
    Polygon polygon;
    EXPECT_FALSE(polygon.contains({0, 0}));
    polygon.setData({{0, 0}, {2, 0}});
    EXPECT_FALSE(polygon.contains({1, 0}));
    polygon.setData({{0, 0}, {2, 0}, {0, 2}});
    // Fewer than three points are ignored, so the triangle stays.
    polygon.setData({});
    EXPECT_TRUE(polygon.contains({0.5f, 0.5f}));
}
