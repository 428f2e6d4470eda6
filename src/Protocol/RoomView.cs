using Orleans;

namespace Kelthorn.Protocol;

/// <summary>Room state sent to the players.</summary>
/// <param name="Name">Name of the room.</param>
/// <param name="IsOpen">Whether new players can join.</param>
/// <param name="IsVisible">Whether random searches can find the room.</param>
/// <param name="MasterSeat">Seat number of the player whose client sets up the battle.</param>
/// <param name="Players">Players who have a seat, including those who are away.</param>
/// <param name="Revision">
/// Incremented with each change. Ignore states with an older revision, because they can arrive after newer ones.
/// </param>
[GenerateSerializer, Immutable]
public sealed record RoomView(
    [property: Id(0)] string Name, [property: Id(1)] bool IsOpen, [property: Id(2)] bool IsVisible, [property: Id(3)] int MasterSeat,
    [property: Id(4)] RoomPlayer[] Players, [property: Id(5)] int Revision);
