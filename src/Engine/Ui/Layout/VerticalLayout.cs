namespace Kelthorn.Engine;

/// <summary>Arranges children in a column, from top to bottom.</summary>
public sealed class VerticalLayout() : LineLayout(1);
