// An error in the log fails the running test, in every test program, unless the test expects it:
//
//   ExpectError("can't be written");
//   EXPECT_FALSE(Files::Write(readOnly, "text"));
//
// Both calls apply to the whole test, wherever they are made, and match every error that contains the text.
#pragma once

#include <string>

void ExpectError(std::string text); // The test fails if no such error is logged.
void AllowError(std::string text);  // For errors that depend on timing, or that only some tests of a fixture cause.
