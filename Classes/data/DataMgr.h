// Tables that load themselves: read when they are first asked for, then kept for the run.
//
//     struct NpcDataMgr : DataMgr<NpcDataMgr, NpcData> {
//         void init();  // sets `records`
//     };
//     NpcDataMgr::getInstance()->getDataById(3)
#pragma once

#include <map>

#include "data/Table.h"

// Every manager reads its file anew when it is next asked for. For tests, which bring files of their own.
void forgetDataMgrs();

namespace table {
void onForget(void (*forget)());
}

template <class Record>
class DataRecords {
  public:
    RefList<Record> getAllData() const { return records; }
    // The first record of that ID, or null.
    std::shared_ptr<Record> getDataById(const auto& id) const { return findBy(records, &Record::ID, id); }

  protected:
    RefList<Record> records;
};

template <class Self, class Record>
class DataMgr : public DataRecords<Record> {
  public:
    static std::shared_ptr<Self> getInstance() {
        if (!instance) {
            const auto loaded = std::make_shared<Self>();
            loaded->init();
            instance = loaded;
            table::onForget([] { instance.reset(); });
        }
        return instance;
    }

    void destory() { instance.reset(); }

    // Reads the file of the language that the player has changed to, if this table was ever needed.
    static void changeLanguage() {
        if (instance) instance->init();
    }

  private:
    static inline std::shared_ptr<Self> instance;
};

// One manager for each key, such as a shop.
template <class Self, class Key, class Record>
class KeyedDataMgr : public DataRecords<Record> {
  public:
    static std::shared_ptr<Self> getInstance(const Key& key) {
        if (const auto found = instances.find(key); found != instances.end()) return found->second;
        const auto loaded = std::make_shared<Self>();
        loaded->key = key;
        loaded->init();
        table::onForget([] { instances.clear(); });
        return instances[key] = loaded;
    }

    void destory() { instances.erase(key); }

    // Whoever holds a manager keeps the old language; the next to ask gets a new one.
    static void changeLanguage() { instances.clear(); }

  protected:
    Key key{};

  private:
    static inline std::map<Key, std::shared_ptr<Self>> instances;
};
