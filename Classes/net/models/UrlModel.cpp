/*
 * Merges the links of each reply into one map by number, from which an address is later looked up.
 */
#include "net/models/UrlModel.h"

#include "data/Records.h"
#include "frame/basics/Fields.h"

namespace {

const Members<UrlData> linkMembers{
    {"platform", &UrlData::platform},
    {"url", &UrlData::url},
    {"startDateTime", &UrlData::startDateTime},
    {"finishDateTime", &UrlData::finishDateTime},
};

}  // namespace

void UrlModel::parseData(const Reply& reply) {
    const rapidjson::Document links = reply.json();
    if (!links.IsObject()) return;
    for (const auto& [id, value] : links.GetObject()) {
        const std::optional<int> number = utils::toInt(id.GetString());
        // A key that isn't a number is passed over; links of earlier replies stay unless their
        // number comes again.
        if (number && value.IsObject()) urls[*number] = *linkMembers(value);
    }
}

std::string UrlModel::getUrlById(int id) const {
    const UrlData* link = findIn(urls, id);
    return link ? link->url : "";
}
