namespace Kelthorn.Multiplayer;

/// <summary>
/// How a message is delivered. A battle only uses <see cref="Reliable"/> and <see cref="ResendPls"/>. The values are sent over the network
/// and must never change.
/// </summary>
public enum MessageType : byte
{
    /// <summary>Handled exactly once and in order. Resent if it gets lost.</summary>
    Reliable = 0,

    /// <summary>Handled as soon as it arrives. Not resent if it gets lost.</summary>
    NonReliable = 1,
    Answer = 2,
    Multi = 3,
    Split = 4,
    SplitEnd = 5,

    /// <summary>Asks the other client to resend all messages, starting with <see cref="Message.Num"/>.</summary>
    ResendPls = 6,
}
