namespace Kelthorn.Multiplayer;

/// <summary>A message with a timestamp. The receiving game handles it when its own shot timer reaches the same time.</summary>
/// <param name="Time">The sender's shot timer when the message was sent, in seconds.</param>
/// <param name="CodeName">The kind of message.</param>
/// <param name="SubData">The serialized payload, or null if there is none.</param>
public readonly record struct TimeredData(float Time, MsgCodeName CodeName, byte[]? SubData = null);
