namespace Kelthorn.Protocol;

/// <summary>A part of the world with its own service.</summary>
/// <param name="Code">Short name of the region, such as "eu".</param>
/// <param name="Address">URL of the service.</param>
public sealed record Region(string Code, string Address);
