#include "net/LinkConfig.h"

LinkConfig& linkConfig() {
    static LinkConfig config;
    return config;
}
