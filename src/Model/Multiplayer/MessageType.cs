namespace Kelthorn.Multiplayer;

/// <summary>How a message is delivered. Sent as a number: never change one.</summary>
public enum MessageType : byte
{
    Reliable = 0,
    NonReliable = 1,
    Answer = 2,
    Multi = 3,
    Split = 4,
    SplitEnd = 5,

    /// <summary>Asks for all messages from this number on.</summary>
    ResendPls = 6,
}
