using Kelthorn.Engine;

namespace Kelthorn.Look;

/// <summary>A whole page that goes on wherever it is clicked. Keys take it unasked, also after the mouse was used.</summary>
public sealed class ClickAnywhereButton : Button;
