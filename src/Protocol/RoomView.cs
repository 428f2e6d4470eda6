namespace Kelthorn.Protocol;

/// <summary>A room as its players see it.</summary>
/// <param name="IsOpen">Others can come in.</param>
/// <param name="IsVisible">Searches find it.</param>
/// <param name="MasterSeat">Whose game sets up the battle.</param>
public sealed record RoomView(string Name, bool IsOpen, bool IsVisible, int MasterSeat, RoomPlayer[] Players);
