#pragma once
#include <vector>

// Numbers as rows of decimal digits, the highest first, for counters whose digits turn one by one.
namespace zarn::MathUtils {

// Empty for 0 and for negative numbers.
std::vector<int> SplitIntoDigits(int number);
// The last digits, with zeros in front when there are too few.
std::vector<int> ExpandDigitsArray(const std::vector<int>& digits, int length);
int JoinDigitsIntoNumber(const std::vector<int>& digits);

}
