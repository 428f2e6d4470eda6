namespace Kelthorn.Multiplayer;

/// <summary>A message with a timestamp, which lets the receiving client handle it at the same point in the turn.</summary>
/// <param name="Time">Value of the sender's shot timer, in seconds. The timer restarts every turn.</param>
/// <param name="CodeName">The kind of message.</param>
/// <param name="SubData">The serialized payload, or null if there is none.</param>
public readonly record struct TimeredData(float Time, MsgCodeName CodeName, byte[]? SubData = null);
