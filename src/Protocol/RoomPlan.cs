using Orleans;

namespace Kelthorn.Protocol;

/// <summary>Settings for a new room.</summary>
/// <param name="KeepPlayerMs">How long to keep a disconnected player's seat, in milliseconds.</param>
/// <param name="KeepEmptyMs">How long to keep the room while nobody is connected, in milliseconds.</param>
/// <param name="Tags">Properties used by random searches, or null if players can only join the room by name.</param>
[GenerateSerializer, Immutable]
public sealed record RoomPlan([property: Id(0)] int KeepPlayerMs, [property: Id(1)] int KeepEmptyMs, [property: Id(2)] RoomTags? Tags);
