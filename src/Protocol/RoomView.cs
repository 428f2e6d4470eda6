using Orleans;

namespace Kelthorn.Protocol;

/// <summary>Room state that is sent to the players.</summary>
/// <param name="Name">Name of the room.</param>
/// <param name="IsOpen">Whether new players can join.</param>
/// <param name="IsVisible">Whether random searches can find the room.</param>
/// <param name="MasterSeat">Seat number of the player whose game sets up the battle.</param>
/// <param name="Players">Players who have a seat, including those who are away.</param>
/// <param name="Revision">Increases with each change. Older states must be ignored, because they can arrive after newer ones.</param>
[GenerateSerializer, Immutable]
public sealed record RoomView(
    [property: Id(0)] string Name, [property: Id(1)] bool IsOpen, [property: Id(2)] bool IsVisible, [property: Id(3)] int MasterSeat,
    [property: Id(4)] RoomPlayer[] Players, [property: Id(5)] int Revision);
