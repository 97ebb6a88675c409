/*
 * Keeps the one set of link settings; gateUrl reads it at each call, so later changes count.
 */
#include "net/LinkConfig.h"

LinkConfig& linkConfig() {
    static LinkConfig config;
    return config;
}

std::string gateUrl(const std::string& path) {
    const LinkConfig& link = linkConfig();
    return "http://" + link.gateHost + ":" + std::to_string(link.gatePort) + "/" + path;
}
