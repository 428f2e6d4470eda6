using Kelthorn.Engine;

namespace Kelthorn.Look;

/// <summary>
/// A button that covers a whole page, so that a click anywhere continues. The confirm key also presses it while nothing is selected.
/// </summary>
public sealed class ClickAnywhereButton : Button;
