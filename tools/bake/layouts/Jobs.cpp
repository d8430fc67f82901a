// Copies the layouts below assets/ui into the one folder "ui/", with their colour names resolved.

#include <map>
#include <string>

#include "bake/frame/Job.h"
#include "bake/toolbox/Documents.h"
#include "bake/toolbox/Palette.h"

namespace quellan::bake::layouts {

namespace {

// Runs on the resolved text, and relies on fail not returning, since library is dereferenced right
// after the null check.
void checkStructure(const Source& layout) {
    const platform::XmlElement root = parseXml(layout);
    const platform::XmlElement* library = root.child("library");
    if (!library) {
        layout.fail(root.line, "a layout needs a <library>");
    }
    for (const platform::XmlElement& section : library->children) {
        for (const platform::XmlElement& child : section.children) {
            // Children of other sections pass unchecked. An empty <templates> passes too, as there
            // is nothing to loop over.
            if (section.name == "templates" && (child.name != "template" || !child.attribute("name"))) {
                layout.fail(child.line, "<templates> may only hold <template> tags with a name");
            }
        }
    }
}

void bakeLayouts(Workbench& bench) {
    const Palette palette(bench);
    std::map<std::string, std::string> origins;
    for (const Source& source : bench.readAll("ui", ".xml")) {
        // Subfolders are dropped from the output path, so the stem alone must be unique:
        // a/Menu.xml and b/Menu.xml would both be written to ui/Menu.xml. On a clash emplace keeps
        // the first entry, which lets the message name the earlier file.
        const auto [origin, isNew] = origins.emplace(source.stem(), source.displayPath());
        if (!isNew) {
            source.fail(1, "has the same name as " + origin->second);
        }
        const Source layout = palette.resolve(source, "0x");
        checkStructure(layout);
        bench.write("ui/" + source.stem() + ".xml", layout.text);
    }
}

} // namespace

void addJobs(JobList& jobs) {
    jobs.add({"layouts", {"ui", Palette::SOURCE}, bakeLayouts});
}

} // namespace quellan::bake::layouts
