#pragma once
// The light half of Boost.Describe: all that a header needs to list the members of its records.
#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
