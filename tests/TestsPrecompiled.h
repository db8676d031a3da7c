#pragma once

#include "engine/Application.h"
#include "engine/Precompiled.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
