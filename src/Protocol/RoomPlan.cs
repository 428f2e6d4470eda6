using Orleans;

namespace Kelthorn.Protocol;

/// <summary>How a new room is made.</summary>
/// <param name="KeepPlayerMs">How long the seat of a player who dropped is kept for him.</param>
/// <param name="KeepEmptyMs">How long the room is kept when nobody is connected.</param>
/// <param name="Tags">A room without them is found by its name only.</param>
[GenerateSerializer, Immutable]
public sealed record RoomPlan([property: Id(0)] int KeepPlayerMs, [property: Id(1)] int KeepEmptyMs, [property: Id(2)] RoomTags? Tags);
