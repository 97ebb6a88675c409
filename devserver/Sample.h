// The sample world's tables, so that the server's prices and rewards are those that the game shows.
#pragma once

#include "devserver/Record.h"

namespace devserver {

using Row = Record;

// A table of sample/server/ or sample/data/ by its name there: "levels", "ShopInfoLan". Texts are the Chinese ones.
// One that doesn't exist throws, which refuses the request and fails a test.
const std::vector<Row>& rows(std::string_view table);
const Row* findRow(const std::string& table, const std::string& value, const std::string& key = "ID");

// Refusals, names and mails are written in Chinese; sample/server/english.table has them in English.
extern bool speaksEnglish;
std::string said(const std::string& chinese);

}  // namespace devserver
