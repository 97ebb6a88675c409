/*
 * Keeps texts in the stored settings under the bare key, so models with equal keys share one.
 */
#include "net/models/BaseModel.h"

#include "engine/system/Settings.h"

void BaseModel::saveData(const std::string& key, const std::string& value) { engine::settings::setText(key, value); }

std::string BaseModel::loadData(const std::string& key, const std::string& fallback) const {
    return engine::settings::getText(key, fallback);
}
