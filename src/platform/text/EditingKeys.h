#pragma once

namespace quellan::platform {

class TextEditor;
class TextLayout;
class Window;
struct WindowEvent;

/// Does what a pressed key does in a text field: moving, selecting, erasing, and the clipboard's
/// shortcuts. The layout is that of the editor's shown text.
void applyEditingKey(const WindowEvent& key, TextEditor& editor, const TextLayout& layout, Window& window);

} // namespace quellan::platform
