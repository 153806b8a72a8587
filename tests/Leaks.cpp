// What system libraries keep until the end of the program, out of the leak detector's sight.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\nleak:libpango\n"; }
