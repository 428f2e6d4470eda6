namespace Kelthorn.Multiplayer;

/// <summary>
/// A timed message. The receiving game handles it when its own shot timer reaches the time at which the message was sent.
/// </summary>
/// <param name="Time">Time of the sender's shot timer, in seconds.</param>
/// <param name="CodeName">The kind of message.</param>
/// <param name="SubData">The serialized payload, or null if there is none.</param>
public readonly record struct TimeredData(float Time, MsgCodeName CodeName, byte[]? SubData = null);
