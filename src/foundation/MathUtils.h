#pragma once
#include <algorithm>
#include <utility>
#include <vector>

namespace zarn::MathUtils {

// Afterwards, the first is not the larger one.
inline void PlaceInOrder(int& from, int& to)
{
    if (from > to)
        std::swap(from, to);
}
inline void SetMax(int& valueToModify, int otherValue) { valueToModify = std::max(valueToModify, otherValue); }

// Numbers as rows of decimal digits, the highest first, for counters whose digits turn one by one.

// Empty for 0 and for negative numbers.
std::vector<int> SplitIntoDigits(int number);
// The last digits, with zeros in front when there are too few.
std::vector<int> ExpandDigitsArray(const std::vector<int>& digits, int length);
int JoinDigitsIntoNumber(const std::vector<int>& digits);

}
