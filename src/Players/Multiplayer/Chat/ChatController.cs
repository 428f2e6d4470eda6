using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Sends and receives chat messages between the player and the opponent, who may also be a bot. Resets whenever the scene changes.
/// </summary>
public sealed class ChatController : ScriptableSingleton<ChatController>
{
    public ChatController() => Stage.Current.Scenes.ActiveChanged += _ => Reset();

    /// <summary>Raised when the player sends a message.</summary>
    public event Action<ChatMessage>? MessageSent;

    /// <summary>Raised when the opponent sends a message, unless they are muted.</summary>
    public event Action<ChatMessage>? MessageReceived;

    /// <summary>Whether the player has muted the opponent.</summary>
    public bool IsChatMuted { get; set; }

    /// <summary>Rate limit for the player's own messages.</summary>
    public ChatLimit Limit { get; } = new();

    public void SendMessage(ChatMessage message)
    {
        Limit.CountMessage();
        MessageSent.Raise(message);
        MsgRouter.Send(MsgCodeName.Chat, message);
    }

    public void ReceiveMessage(ChatMessage message)
    {
        if (!IsChatMuted) MessageReceived.Raise(message);
    }

    private void Reset()
    {
        IsChatMuted = false;
        Limit.Reset();
    }
}
