namespace Kelthorn.Engine;

/// <summary>Children side by side, the first on the left.</summary>
public sealed class HorizontalLayout() : LineLayout(0);
