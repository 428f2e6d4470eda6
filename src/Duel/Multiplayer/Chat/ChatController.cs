using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>What the players of a battle say to each other.</summary>
public sealed class ChatController : ScriptableSingleton<ChatController>
{
    public event Action<ChatMessage>? MessageReceived;

    /// <summary>The player doesn't want to hear the other.</summary>
    public bool IsChatMuted { get; set; }

    public void ReceiveMessage(ChatMessage message)
    {
        if (!IsChatMuted) MessageReceived.Raise(message);
    }
}
