using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Writes chat messages for a bot during a battle. Replies to the player's messages and reacts to shots and hits, each after a random
/// delay. Some bots never write.
/// </summary>
public sealed class AIChatModule : IBotLogger
{
    private readonly Archer bot;
    private readonly string speedLevel;
    private readonly float messageChance;

    /// <summary>Chances for each type of message that the bot can send: emoji or phrase.</summary>
    private readonly ChancesSettings preferences;

    /// <summary>Chances for the bot's replies, keyed by the mood of the player's message.</summary>
    private readonly Dictionary<string, ChatMessageChances> replies = SettingsProvider.GetOpponentMessageReactions().GetMap();

    /// <summary>Chances for the bot's reactions to shots, hits and the start of turns, keyed by event name.</summary>
    private readonly Dictionary<string, ChatMessageChances> eventReactions = SettingsProvider.GetEventReactions().GetMap();

    private readonly ChatLimit limit = new();

    /// <summary>Delayed task that sends the bot's next message. Cancelled when a newer message is scheduled.</summary>
    private TaskInfo pendingMessage;

    /// <summary>
    /// The bot's planned reaction to the current turn's shot, or null if it won't react. The delay starts when the arrow is shot.
    /// </summary>
    private (Archer Shooter, string Event, PairFloat Delay)? reactionAfterShot;

    private float lastMessageTime = float.NegativeInfinity;

    /// <summary>Whether the bot has subscribed to the shots of both archers.</summary>
    private bool isSubscribedToShots;

    /// <summary>Whether the bot is about to reply to the player. Until it has replied, it doesn't react to anything else.</summary>
    private bool isReplying;

    private AIChatModule(Archer bot, string speedLevel)
    {
        (this.bot, this.speedLevel) = (bot, speedLevel);
        messageChance = SettingsProvider.GetMessageChances(Rnd.Random(0, SettingsProvider.GetAIChatSettings().BehavioursAmount)).Chance;
        string preference = Pick(SettingsProvider.GetPreferencesChances());
        preferences = SettingsProvider.GetMessagePreferences(preference);

        this.LogBot($"Message Chance: {messageChance}");
        this.LogBot($"Message Preferences: {preference}");

        var turns = TurnController.I;
        var chat = ChatController.I;
        bot.Body.Listen(() => turns.TurnStarted += OnTurnStarted, () => turns.TurnStarted -= OnTurnStarted);
        bot.Body.Listen(() => chat.MessageSent += OnPlayerMessage, () => chat.MessageSent -= OnPlayerMessage);
    }

    private static ChatSettings Chat => SettingsProvider.GetChatSettings();

    /// <summary>The bot's equipment, including the emoji and phrases that it can use.</summary>
    private FullCustomization Equipment => MultiplayerStuff.I.GetPlayerData((byte)bot.Side).Customization;

    /// <summary>Whether the bot should react to the latest event. Makes a new random choice on every read.</summary>
    private bool ShouldReact => !limit.IsBlocked && !isReplying && Rnd.Chance(messageChance);

    private static string Pick(ChancesSettings chances) => chances.Chances[MathUtils.GetRandomIndex(chances.GetWeightsArray())].Name;

    /// <summary>Makes a bot chat for the rest of the battle. Does nothing if there is no player to chat with.</summary>
    /// <param name="bot">The bot's archer.</param>
    /// <param name="speedLevel">Name of a <see cref="BotSpeedLevel"/>, which determines how quickly the bot reacts.</param>
    public static void StartChat(Archer bot, string speedLevel)
    {
        if (MultiplayerStuff.Exists && MultiplayerStuff.I.OwnLocation.Side == bot.OpponentSide)
            _ = new AIChatModule(bot, speedLevel);
    }

    private void OnTurnStarted(Location shooter)
    {
        if (!isSubscribedToShots) SubscribeToShots();
        reactionAfterShot = null;
        if (!ShouldReact) return;

        bool isOwn = shooter == bot.Location;
        bool reactsBeforeShot = Pick(isOwn ? SettingsProvider.GetBotTurnChances() : SettingsProvider.GetOpponentTurnChances()) == "Before";
        if (reactsBeforeShot)
        {
            if (isOwn) React("StartBotTurn", SettingsProvider.GetBotTurnBeforeAimingTimings(speedLevel).Pair);
            else React("StartOpponentTurn", SettingsProvider.GetOpponentTurnBeforeShotTimings(speedLevel).Pair);
        }
        else if (isOwn)
        {
            reactionAfterShot = (bot, "BotShot", SettingsProvider.GetBotTurnAfterShotTimings(speedLevel).Pair);
        }
        else
        {
            var player = RoundController.I.GetArcherByLocation(shooter);
            reactionAfterShot = (player, "OpponentShot", SettingsProvider.GetOpponentTurnAfterShotTimings(speedLevel).Pair);
        }
    }

    /// <summary>
    /// Subscribes to the shots of both archers. The constructor can't do this, because the player's archer may not exist yet.
    /// </summary>
    private void SubscribeToShots()
    {
        isSubscribedToShots = true;
        foreach (var archer in new[] { bot, RoundController.I.GetArcher(bot.OpponentSide, 0) })
            archer.Body.ArrowShot += arrow => OnArrowShot(archer, arrow);
    }

    private void OnArrowShot(Archer shooter, ArrowController arrow)
    {
        string shot = shooter == bot ? "Bot" : "Opponent";
        string archerHitEvent = shooter == bot ? "OpponentHit" : "BotHit";
        arrow.Hit += OnHit;
        arrow.Glance += OnHit;
        arrow.OutOfBounds += () => ReactToArrow($"{shot}EdgeHit");

        if (reactionAfterShot is not { } reaction || reaction.Shooter != shooter) return;
        reactionAfterShot = null;
        React(reaction.Event, reaction.Delay);

        void OnHit(HitInfo hit)
        {
            if (hit.IsBird) ReactToArrow($"{shot}BirdHit");
            else if (hit.IsObst) ReactToArrow($"{shot}ObstacleHit");
            else if (hit.IsLevel) ReactToArrow($"{shot}GeometryHit");
            else if (hit.IsHitBox) ReactToArrow(archerHitEvent);
        }
    }

    private void ReactToArrow(string eventName)
    {
        if (ShouldReact) React(eventName, SettingsProvider.GetArrowTimings(speedLevel).Pair);
    }

    private void OnPlayerMessage(ChatMessage message)
    {
        if (!ShouldReact || !replies.TryGetValue(Chat.GetEmotion(message), out var chances)) return;
        reactionAfterShot = null;
        isReplying = true;
        Schedule(SettingsProvider.GetMessageReplyTimings(speedLevel).Pair, () =>
        {
            isReplying = false;
            SendMessage($"OpponentMessage: {Chat.GetEmotion(message)}", chances);
        });
    }

    private void React(string eventName, PairFloat delay) => Schedule(delay, () => SendMessage(eventName, eventReactions[eventName]));

    private void Schedule(PairFloat delay, Action action)
    {
        pendingMessage.Stop();
        pendingMessage = Tasks.RunDelayed(delay.GetRandom(), action);
    }

    private void SendMessage(string trigger, ChatMessageChances chances)
    {
        bool isTooSoon = Time.Now < lastMessageTime + SettingsProvider.GetAIChatSettings().MessageCooldown;
        if (bot.IsAiming || limit.IsBlocked || isTooSoon || ChooseMessage(chances) is not { } message) return;

        lastMessageTime = Time.Now;
        limit.CountMessage();
        this.LogBot($"Message Event: {trigger} Reaction: {Chat.GetEmotion(message)}");
        ChatController.I.ReceiveMessage(message);

        if (ShouldReact)
            Schedule(SettingsProvider.GetRepeatMessageTimings(speedLevel).Pair, () => SendMessage("Duplicate", chances));
    }

    /// <summary>Returns a random message, or null if the bot has no emoji or phrase that fits.</summary>
    private ChatMessage? ChooseMessage(ChatMessageChances chances)
    {
        var kind = Enum.Parse<ChatMsgType>(Pick(preferences));
        var emoji = Equipment.emoji ?? [];
        var phrases = Equipment.phrases ?? [];

        bool isEmoji = kind == ChatMsgType.Emoji;
        string? emotion = isEmoji
            ? chances.GetEmotionEmoji(Chat.GetEmotionsOfEmoji(emoji))
            : chances.GetEmotionPhrase(Chat.GetEmotionsOfPhrases(phrases));
        if (emotion is null) return null;

        int value = isEmoji ? (int)Chat.GetRandomEmoji(emotion, emoji) : (int)Chat.GetRandomPhrase(emotion, phrases);
        return new(kind, value);
    }
}
