namespace Kelthorn.Engine;

/// <summary>Children below each other, the first on top.</summary>
public sealed class VerticalLayout() : LineLayout(1);
