namespace Kelthorn.Protocol;

/// <summary>A service for a part of the world.</summary>
public sealed record Region(string Code, string Address);
