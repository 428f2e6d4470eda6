using Orleans;

namespace Kelthorn.Protocol;

/// <summary>A room as its players see it.</summary>
/// <param name="IsOpen">Others can come in.</param>
/// <param name="IsVisible">Searches find it.</param>
/// <param name="MasterSeat">Whose game sets up the battle.</param>
/// <param name="Revision">Grows with each change: the answer to a player who joins can come after news of the room.</param>
[GenerateSerializer, Immutable]
public sealed record RoomView(
    [property: Id(0)] string Name, [property: Id(1)] bool IsOpen, [property: Id(2)] bool IsVisible, [property: Id(3)] int MasterSeat, [property: Id(4)] RoomPlayer[] Players, [property: Id(5)] int Revision);
