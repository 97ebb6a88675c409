/*
 * Collects lines in the order in which they were first noted, until MostLines is reached. Probes
 * are counted rather than flagged, so that one may stand inside another and noting resumes when
 * the last is gone.
 */
#include "engine/base/Missing.h"

namespace engine::missing {
namespace {

constexpr size_t MostLines = 500;  // a server may name things without end

std::vector<std::string> lines;
int probes = 0;

}  // namespace

void note(std::string_view kind, std::string_view name) {
    if (probes > 0 || lines.size() >= MostLines) return;
    std::string line = std::string(kind) + " " + std::string(name);
    if (std::ranges::find(lines, line) == lines.end()) lines.push_back(std::move(line));
}

const std::vector<std::string>& list() { return lines; }
void clear() { lines.clear(); }

Probe::Probe() { ++probes; }
Probe::~Probe() { --probes; }

}  // namespace engine::missing
