// A test with a server to play and fresh models, which take its replies as the screens would let them.
#pragma once

#include "data/DataTest.h"
#include "engine/base/Clock.h"
#include "engine/system/Settings.h"
#include "net/models/GachaModel.h"
#include "net/models/GoodsModel.h"
#include "net/models/PetModel.h"
#include "net/models/RankModel.h"
#include "net/models/UrlModel.h"
#include "support/ScriptedServer.h"

// Each test gets its own models, settings and clock, but _gwsClient and the player's values are
// globals, so whatever a test changes there must be put back.
class Models : public DataTest {
  protected:
    Models() {
        // The path has to be set before the reload, or the settings would be read from the
        // previous place.
        engine::files::setWritablePath(folder.path);
        engine::settings::reload();
        // A fixed time in seconds; tests move it by hand, so expiry doesn't depend on how fast
        // they run.
        engine::wallclock::set(1'700'000'000);
    }
    ~Models() override {
        engine::files::setWritablePath("");
        engine::settings::reload();
        engine::wallclock::useRealTime();
        _gwsClient = nullptr;
    }

    // The reply is handled before this returns, so a test can check the models on the next line.
    void answer(const std::string& message) {
        server->answer(message);
        takeReplies({
            {10101, [&](const Reply& r) { goods.parseTimeLimitGoodsData(r); }},
            {10181, [&](const Reply& r) { goods.parseServerGoodsData(r); }},
            {9961, [&](const Reply& r) { gacha.parsePoolData(r); }},
            {8991, [&](const Reply& r) { gacha.parsePlayerData(r); }},
            {10281, [&](const Reply& r) { gacha.parseShopInfo(r); }},
            {10231, [&](const Reply& r) { players.parsePlayerInfo(r); }},
            {9201, [&](const Reply& r) { ranks.parseData(r); }},
            {10201, [&](const Reply& r) { ranks.parseRewardData(r); }},
            {10251, [&](const Reply& r) { urls.parseData(r); }},
        });
    }
    // JSON travels as base64 in field 4, which keeps its colons from being taken for field
    // separators.
    void answerJson(int id, std::string_view json) { answer(std::to_string(id) + ":1:u:1:" + base64_encode(json)); }

    std::shared_ptr<ScriptedServer> server = ScriptedServer::connect();
    GoodsModel goods;
    GachaModel gacha;
    PlayerModel players;
    RankModel ranks;
    PetModel pets;
    UrlModel urls;
};
