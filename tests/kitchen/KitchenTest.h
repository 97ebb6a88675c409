// A small kitchen of the test's own, on a stage of 480 x 270 points, which the test plays by taps and by time.
#pragma once

#include "data/DataTest.h"
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "kitchen/GameMgr.h"
#include "support/Fingers.h"

// A test writes its tables and drawings as files, then open() builds the kitchen from them and
// start() also begins the level. The callbacks set in open() turn what the kitchen reports into
// plain fields, such as served and spoiled, which the test compares. The globals and the kitchen
// outlive a test, so the constructor sets the values that the tests rely on.
class KitchenTest : public DataTest {
  protected:
    // One object of the layout; each stands at a place of its own.
    struct Thing {
        std::string type, id;
        int index = 0;
        // With these defaults a test names just what differs, as in {.boiled = 1}.
        struct More {
            int productNum = 1;
            int boiled = 0;
            std::string machine = "0", material = "0";  // whose level it follows
            int lvlUp = 0;
            int isFlipX = 0;
        } more{};
    };

    KitchenTest() {
        director::reset();
        director::setFrameSize({960, 540});
        director::setDesign({480, 270});
        // The step makes this the running scene, which scene() takes for granted.
        director::replaceScene(Scene::create());
        director::step(0);
        // Tests write different content under the same file names, so what earlier ones loaded has
        // to go.
        Skeleton::forgetFiles();
        frames::removeAll();
        log::setSink([this](log::Level, std::string_view line) { logged += std::string(line) + "\n"; });

        g_game_stage = 14;
        g_game_playing = true;
        g_clickTimesToDrop = 2;
        g_game_machineList = "5";
        g_game_materialList = "3,4,411,413";
        // Without upgrade rows a machine works for 5 s, the time many tests count on.
        g_allMachineDishUpgradeInfo.clear();
        writeTable("allShopLan1.json", "ID", {"14"});
        write("page.png", textures::encodePng({10, 10, std::vector<uint8_t>(400, 255)}));
        files::forgetLookups();
    }
    ~KitchenTest() override {
        // Done while the members still live, since the kitchen's callbacks and the log sink point
        // into this object.
        director::reset();
        log::setSink({});
    }

    // A block, 100 wide and high, that has each of these animations, 2 s long.
    void drawFigure(const std::string& id, const std::vector<std::string>& animations) {
        // A second call for the same id replaces the file, so animations from the first call are
        // gone unless they are named again.
        std::string all;
        for (const std::string& name : animations) {
            all += (all.empty() ? "\"" : ",\"") + name + R"(": {"length": 2, "bones": {"root": {"rotate": [[0, 0]]}}})";
        }
        write("machine" + id + ".atlas", "page page.png\nblock xy 0,0 size 10,10\n");
        write("machine" + id + ".json", R"({"skeleton": {"width": 100, "height": 100}, "bones": [{"name": "root"}],
            "slots": [{"name": "block", "bone": "root", "attachment": "block"}],
            "skins": {"default": {"block": {"block": {"size": [100, 100]}}}}, "animations": {)" +
                                            all + "}}");
    }
    // Plain frames with these names.
    void drawPictures(const std::vector<std::string>& names) {
        // The frames share the same pixels, so a test can tell them apart by name alone.
        std::vector<Frame> list;
        for (const std::string& name : names)
            list.push_back({.name = name + ".png", .pixels = {0, 0, 10, 10}, .original = {10, 10}});
        write("pictures.plist", frames::write(list));
        ASSERT_TRUE(frames::load("pictures.plist", "page.png"));
    }

    // "type state event nextState"
    void setWays(const std::vector<std::string>& rows) {
        writeTable("allGameObjectState.json", "type state event nextState", rows);
    }
    // "id state need product", each animated by its own name
    void setDetails(std::vector<std::string> rows) {
        // Fills the last two columns: "5 empty 3 0" becomes "5 empty 3 0 0 0".
        for (std::string& row : rows) row += " 0 0";
        writeTable("allGameObjectDetail14.json", "id state need product anim se", rows);
    }

    void open(const std::vector<Thing>& things) {
        std::vector<std::string> rows;
        for (const Thing& thing : things) {
            // Eight things to a row, counted by those already written: the tenth gets x 0.1 + 0.2
            // * 1 = 0.3 and y 0.2 + 0.2 * 1 = 0.4.
            const float x = 0.1f + 0.2f * float(rows.size() % 8), y = 0.2f + 0.2f * float(rows.size() / 8);
            std::ostringstream row;
            // The values must keep the order of the column names given to writeTable below; scale
            // 0.1 and zorder 5 close each row.
            row << thing.type << ' ' << thing.id << ' ' << thing.index << ' ' << thing.more.productNum << ' '
                << thing.more.boiled << ' ' << thing.more.machine << ' ' << thing.more.material << ' '
                << thing.more.lvlUp << ' ' << thing.more.isFlipX << ' ' << x << ' ' << y << " 0.1 5";
            rows.push_back(row.str());
        }
        writeTable("gameData14.json",
                   "type ID index productNum boiled lvBindMachine lvBindMaterial lvlUp isFlipX x y scale zorder", rows);
        // Comes after the writing and before initScene, so that the kitchen is built from the new
        // tables.
        forgetDataMgrs();

        counter = scene().addChild(Layout::create(visibleSize()), 0, "frontLayout");
        kitchen().initScene(*counter, 14, machines, materials, dishes);
        kitchen().customerList = &customers;
        kitchen().orderSatisfiedCallback = [this](const auto& customer, Sprite* picture, const std::string& product) {
            // Marks the order as served, so that the guest doesn't count as still wanting it. The
            // item is a number and the product a text, hence the conversion.
            for (const auto& order : customer->orders) {
                if (std::to_string(order->itemID) == product) order->served = true;
            }
            served += std::to_string(customer->customerID) + ":" + product + (picture ? " " : " unseen ");
            flying = picture;
        };
        kitchen().boiledCallback = [this] { ++spoiled; };
        kitchen().droppedCallback = [this] { ++thrownAway; };
        counter->listenTouches({.began = [this](Touches& touches) { kitchen().clickScene(touches.all); }});
    }
    void start(const std::vector<Thing>& things) {
        open(things);
        kitchen().gameStart();
    }

    void play(float seconds) {
        // Time runs in steps of 0.01 s, first for the director and then for the kitchen. Rounding
        // keeps a float just below a whole number of steps from losing one.
        for (int i = 0; i < int(std::lround(seconds * 100)); ++i) {
            director::step(0.01f);
            kitchen().update(0.01f);
        }
    }
    void quickTap(const std::string& name) {
        const auto object = kitchen().getGameObjectByNodeName(name);
        ASSERT_TRUE(object) << name;
        const Node& node = *object->getNode();
        // A skeleton is tapped in the middle of its object's box, which is given in the counter's
        // coordinates; other nodes have a world box of their own.
        fingers::tap(dynamic_cast<const Skeleton*>(&node) ? counter->toWorld(object->getAABB().center())
                                                          : node.worldBox().center());
    }
    void tap(const std::string& name) {
        quickTap(name);
        // Long enough that the next tap doesn't count as a quick one, so repeated calls throw
        // nothing away.
        play(0.25f);
    }

    std::shared_ptr<CustomerClass> arrive(int id, int patience, int item) {
        const auto guest = std::make_shared<CustomerClass>();
        guest->customerID = id;
        guest->patience = patience;
        guest->waiting = true;
        guest->orders.push_back(std::make_shared<OrderClass>(OrderClass{item}));
        // Guests stand in order of arrival, which decides between equal patience. The returned
        // guest can still be changed, for example to not waiting.
        customers.push_back(guest);
        return guest;
    }

    static GameMgr& kitchen() { return *GameMgr::getInstance(); }
    static Scene& scene() { return *runningScene(); }
    std::string state(const std::string& name) {
        const auto object = kitchen().getGameObjectByNodeName(name);
        return object ? object->getState() : "none";
    }
    bool shows(const std::string& node) {
        // A missing node and a hidden one both give false.
        const Node* const found = counter->child(node);
        return found && found->isVisible();
    }

    // What the player has.
    std::string machines = "5-2-1";
    std::string materials = "3-1,4-1,411-1,413-1";
    std::string dishes = "501-9,207-9";

    // The scene owns it, and each open() points this to a new one.
    Layout* counter = nullptr;
    RefList<CustomerClass> customers;
    std::string served;  // "guest:product "
    Sprite* flying = nullptr;
    int spoiled = 0;
    int thrownAway = 0;
    std::string logged;
};
