namespace Kelthorn.Multiplayer;

/// <summary>With what a game comes to the service.</summary>
/// <param name="Version">Only equal ones meet.</param>
/// <param name="Region">Null for the usual one.</param>
/// <param name="Room">The room that will be asked for by name; null for a search. Without a service on the net, games find each other by it.</param>
public sealed record SignIn(string Version, string? Region = null, string? Room = null);

/// <summary>How far away a region is.</summary>
public sealed record RegionPing(string Code, int Milliseconds);
