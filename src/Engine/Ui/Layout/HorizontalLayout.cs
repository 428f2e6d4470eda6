namespace Kelthorn.Engine;

/// <summary>Arranges children in a row, from left to right.</summary>
public sealed class HorizontalLayout() : LineLayout(0);
