namespace Kelthorn.Multiplayer;

/// <param name="MsgType">What <paramref name="Value"/> is a number of.</param>
public readonly record struct ChatMessage(ChatMsgType MsgType, int Value);

/// <summary>Sent as a number: never change one.</summary>
public enum ChatMsgType
{
    Emoji = 0,
    Phrase = 1,
}
