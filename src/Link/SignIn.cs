namespace Kelthorn.Multiplayer;

/// <summary>Options for connecting to the multiplayer service.</summary>
/// <param name="Version">Game version. Players are only matched with opponents who have the same version.</param>
/// <param name="Region">Region code, or null for the default region.</param>
/// <param name="Room">
/// Name of the room to join, or null to search for a random opponent. On the local network, clients use this name to find each other.
/// </param>
public sealed record SignIn(string Version, string? Region = null, string? Room = null);

/// <summary>Measured response time of a server region.</summary>
public sealed record RegionPing(string Code, int Milliseconds);
