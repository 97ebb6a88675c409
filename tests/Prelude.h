// What every test uses, compiled once.
#pragma once

#include "cmake/Prelude.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
