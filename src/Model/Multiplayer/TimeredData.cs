namespace Kelthorn.Multiplayer;

/// <summary>A payload that the receiver carries out when its shot timer reaches the sender's time.</summary>
/// <param name="Time">The sender's shot timer in seconds.</param>
/// <param name="CodeName">The code of the message that carries it.</param>
/// <param name="SubData">The payload in its byte form; null for a code without one.</param>
public readonly record struct TimeredData(float Time, MsgCodeName CodeName, byte[]? SubData = null);
