// What the server told about one matter, kept until the next login: GoodsModel, PlayerModel, RankModel, ...
//
//     struct UrlModel : Model<UrlModel> { ... };
//     UrlModel::getInstance()->getUrlById(3)
#pragma once

#include <string>

#include "frame/globals/PerPlayer.h"

class BaseModel {
  public:
    // Texts that outlive the run, in the stored settings.
    virtual void saveData(const std::string& key, const std::string& value);
    virtual std::string loadData(const std::string& key, const std::string& fallback) const;

    virtual void init() {}
    virtual void loadAllData() {}
    bool isInited() const { return false; }  // no model has a step that would make it so

  protected:
    ~BaseModel() = default;
};

template <class Self>
class Model : public BaseModel {
  public:
    static Self* getInstance() {
        static Self instance;
        static const PerPlayer ofPlayer(instance);
        return &instance;
    }
};
