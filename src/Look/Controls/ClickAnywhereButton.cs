using Kelthorn.Engine;

namespace Kelthorn.Look;

/// <summary>
/// A button that covers a whole page and lets the player click anywhere to continue. If nothing is selected, the confirm key also presses
/// it.
/// </summary>
public sealed class ClickAnywhereButton : Button;
