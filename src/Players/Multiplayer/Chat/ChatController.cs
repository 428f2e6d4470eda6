using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>What the players of a battle say to each other, also if one of them is a bot. Each scene begins it anew.</summary>
public sealed class ChatController : ScriptableSingleton<ChatController>
{
    public ChatController() => Stage.Current.Scenes.ActiveChanged += _ => BeginAnew();

    /// <summary>The player says something.</summary>
    public event Action<ChatMessage>? MessageSent;

    /// <summary>His rival does.</summary>
    public event Action<ChatMessage>? MessageReceived;

    /// <summary>The player doesn't want to hear the other.</summary>
    public bool IsChatMuted { get; set; }

    /// <summary>The player's.</summary>
    public ChatLimit Limit { get; } = new();

    public void SendMessage(ChatMessage message)
    {
        Limit.Count();
        MessageSent.Raise(message);
        MsgRouter.Send(MsgCodeName.Chat, message);
    }

    public void ReceiveMessage(ChatMessage message)
    {
        if (!IsChatMuted) MessageReceived.Raise(message);
    }

    private void BeginAnew()
    {
        IsChatMuted = false;
        Limit.Forget();
    }
}
