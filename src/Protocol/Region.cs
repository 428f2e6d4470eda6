namespace Kelthorn.Protocol;

/// <summary>A server region with its own duel service.</summary>
/// <param name="Code">Short name of the region, such as "eu".</param>
/// <param name="Address">URL of the region's duel service.</param>
public sealed record Region(string Code, string Address);
