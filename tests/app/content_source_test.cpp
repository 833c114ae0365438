/*
 * Checks which entry of content-source.yaml supplies the URL, and when the setting applies
 * instead.
 */
#include "app/content_source.h"

#include "tests/engine/core/memory_content.h"

#include <gtest/gtest.h>

TEST(ContentSource, IsTheFirstThatIsOn)
{
    // An entry that is on counts even without a URL, hence the empty result; with none on, the
    // setting's "own" remains.
    const std::pair<const char*, const char*> cases[] = {
        {"Production: { On: true, URL: p }\nReview: { On: true, URL: r }", "p"},
        {"Production: { URL: p }\nHk: { On: true, URL: h }\nDevelopment: { On: true, URL: d }", "h"},
        {"Review: { On: true }\nDevelopment: { On: true, URL: d }", ""},
        {"Development: { URL: d }", "own"},
        {"{}", "own"},
    };
    KSAssetBundleSettings::AssetBundleServerURL = "own";
    for (const auto& [yaml, url] : cases) {
        const MemoryContent content(MemoryContent::Files{{"content-source.yaml", yaml}});
        EXPECT_EQ(KSAssetBundleSettings::SourceURL(), url) << yaml;
    }
    // The setting is static and would outlast this test.
    KSAssetBundleSettings::AssetBundleServerURL.clear();
}
