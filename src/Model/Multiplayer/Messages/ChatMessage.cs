namespace Kelthorn.Multiplayer;

/// <summary>An emoji or phrase that a player or bot sends in the chat.</summary>
/// <param name="MsgType">Whether the message is an emoji or a phrase.</param>
/// <param name="Value">The <see cref="Customization.EmojiType"/> or <see cref="Customization.PhraseType"/>, as a number.</param>
public readonly record struct ChatMessage(ChatMsgType MsgType, int Value);

/// <summary>Kind of chat message. The values are sent over the network and must never change.</summary>
public enum ChatMsgType
{
    Emoji = 0,
    Phrase = 1,
}
