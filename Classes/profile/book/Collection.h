// What the collection book lists, and which of it the player has reached and seen.
#pragma once

#include "data/Table.h"

struct illustratedInfoClass {
    enum Type { Material = 1, Item, Machine, Tile, Person };
    int ID = 0;
    std::string name;
    int type = 0;
    int shopID = 0;
    int lvl = 0;  // the shop's level that brings it
    std::string info;
    std::string resource;
    std::string item;  // these four: ids with "," between them, "0" for none
    std::string material;
    std::string dish;
    std::string machine;
};

extern const Table<illustratedInfoClass> readIllustratedInfoJson;  // collectionInfoLan<code>.json

struct illustratedDetailInfoClass {
    enum State { Locked, New, Seen };
    std::shared_ptr<const illustratedInfoClass> info;
    State state = Locked;
};
using BookPage = std::vector<illustratedDetailInfoClass>;

BookPage shopPage(const RefList<illustratedInfoClass>& entries, int shop, int type);  // type 0: all three
BookPage tilePage(const RefList<illustratedInfoClass>& entries, int category);        // category 0: all
void markAsSeen(BookPage& page);                                                      // all that is new, for good

std::string entryPicture(int type, const std::string& id);  // at its first level
