namespace Kelthorn.Multiplayer;

/// <summary>A message between the two clients.</summary>
/// <param name="Type">How the message is delivered.</param>
/// <param name="Name">The kind of message.</param>
/// <param name="Num">Sequence number assigned by the sender. In a resend request, the sequence number of the first missing message.</param>
/// <param name="RoomId">ID of the multiplayer room that the message belongs to.</param>
/// <param name="Data">The serialized payload, or null if there is none. An empty payload arrives as null.</param>
public readonly record struct Message(MessageType Type, MsgCodeName Name, uint Num, uint RoomId, byte[]? Data = null);
