namespace Kelthorn.Multiplayer;

/// <summary>The envelope of everything that the two players' games say to each other.</summary>
/// <param name="Type">How it is delivered.</param>
/// <param name="Name">What it says.</param>
/// <param name="Num">Its number in the sender's sequence.</param>
/// <param name="RoomId">The room it was sent in.</param>
/// <param name="Data">The payload in its byte form; an empty one arrives as null.</param>
public readonly record struct Message(MessageType Type, MsgCodeName Name, uint Num, uint RoomId, byte[]? Data = null);
