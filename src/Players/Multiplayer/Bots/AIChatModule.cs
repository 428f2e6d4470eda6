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
    private readonly string speed;
    private readonly float messageChance;

    /// <summary>Chances that the bot uses emoji or phrases.</summary>
    private readonly ChancesSettings preferences;

    /// <summary>Replies to the player's messages, by the mood of the message.</summary>
    private readonly Dictionary<string, ChatMessageChances> answers = SettingsProvider.GetOpponentMessageReactions().GetMap();

    /// <summary>Reactions to shots, hits and the start of turns, by the name of the event.</summary>
    private readonly Dictionary<string, ChatMessageChances> reactions = SettingsProvider.GetEventReactions().GetMap();

    private readonly ChatLimit limit = new();

    /// <summary>The message that the bot is about to send. A newer message replaces it.</summary>
    private TaskInfo pending;

    /// <summary>Reaction that starts as soon as the current shooter has shot, or null if there is none.</summary>
    private (Archer Shooter, string Event, PairFloat Delay)? afterShot;

    private float lastMessage = float.NegativeInfinity;

    /// <summary>Whether the bot has subscribed to the shots of both archers.</summary>
    private bool isBound;

    /// <summary>Whether the bot is about to reply to the player. Until then, it doesn't react to anything else.</summary>
    private bool isAnswering;

    private AIChatModule(Archer bot, string speed)
    {
        (this.bot, this.speed) = (bot, speed);
        messageChance = SettingsProvider.GetMessageChances(Rnd.Random(0, SettingsProvider.GetAIChatSettings().BehavioursAmount)).Chance;
        string preference = Pick(SettingsProvider.GetPreferencesChances());
        preferences = SettingsProvider.GetMessagePreferences(preference);

        this.LogBot($"Message Chance: {messageChance}");
        this.LogBot($"Message Preferences: {preference}");

        var turns = TurnController.I;
        var chat = ChatController.I;
        bot.Body.Listen(() => turns.TurnStarted += OnTurnStarted, () => turns.TurnStarted -= OnTurnStarted);
        bot.Body.Listen(() => chat.MessageSent += OnPlayerSpoke, () => chat.MessageSent -= OnPlayerSpoke);
    }

    private static ChatSettings Chat => SettingsProvider.GetChatSettings();

    /// <summary>The bot's equipment, including the emoji and phrases that it can use.</summary>
    private FullCustomization Brought => MultiplayerStuff.I.GetPlayerData((byte)bot.Side).Customization;

    /// <summary>Whether the bot reacts to something that has just happened. This is a new random choice each time.</summary>
    private bool WantsToSpeak => !limit.IsSilent && !isAnswering && Rnd.Chance(messageChance);

    private static string Pick(ChancesSettings from) => from.Chances[MathUtils.GetRandomIndex(from.GetWeightsArray())].Name;

    /// <summary>Makes a bot chat for the rest of the battle. Does nothing if there is no player to chat with.</summary>
    /// <param name="bot">The bot's archer.</param>
    /// <param name="speed">Name of a <see cref="BotSpeedLevel"/>, which determines how quickly the bot reacts.</param>
    public static void Join(Archer bot, string speed)
    {
        if (MultiplayerStuff.Exists && MultiplayerStuff.I.OwnLocation.Side == bot.OpponentSide)
            _ = new AIChatModule(bot, speed);
    }

    private void OnTurnStarted(Location shooter)
    {
        if (!isBound) Bind();
        afterShot = null;
        if (!WantsToSpeak) return;

        bool isOwn = shooter == bot.Location;
        bool reactsBeforeShot = Pick(isOwn ? SettingsProvider.GetBotTurnChances() : SettingsProvider.GetOpponentTurnChances()) == "Before";
        if (reactsBeforeShot)
        {
            if (isOwn) React("StartBotTurn", SettingsProvider.GetBotTurnBeforeAimingTimings(speed).Pair);
            else React("StartOpponentTurn", SettingsProvider.GetOpponentTurnBeforeShotTimings(speed).Pair);
        }
        else if (isOwn)
        {
            afterShot = (bot, "BotShot", SettingsProvider.GetBotTurnAfterShotTimings(speed).Pair);
        }
        else
        {
            var player = RoundController.I.GetArcherByLocation(shooter);
            afterShot = (player, "OpponentShot", SettingsProvider.GetOpponentTurnAfterShotTimings(speed).Pair);
        }
    }

    /// <summary>
    /// Subscribes to the shots of both archers. The constructor can't do this, because the player's archer may not exist yet.
    /// </summary>
    private void Bind()
    {
        isBound = true;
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

        if (afterShot is not { } reaction || reaction.Shooter != shooter) return;
        afterShot = null;
        React(reaction.Event, reaction.Delay);

        void OnHit(HitInfo hit)
        {
            if (hit.IsBird) ReactToArrow($"{shot}BirdHit");
            else if (hit.IsObst) ReactToArrow($"{shot}ObstacleHit");
            else if (hit.IsLevel) ReactToArrow($"{shot}GeometryHit");
            else if (hit.IsHitBox) ReactToArrow(archerHitEvent);
        }
    }

    private void ReactToArrow(string what)
    {
        if (WantsToSpeak) React(what, SettingsProvider.GetArrowTimings(speed).Pair);
    }

    private void OnPlayerSpoke(ChatMessage message)
    {
        if (!WantsToSpeak || !answers.TryGetValue(Chat.GetEmotion(message), out var chances)) return;
        afterShot = null;
        isAnswering = true;
        Schedule(SettingsProvider.GetMessageReplyTimings(speed).Pair, () =>
        {
            isAnswering = false;
            Speak($"OpponentMessage: {Chat.GetEmotion(message)}", chances);
        });
    }

    private void React(string what, PairFloat delay) => Schedule(delay, () => Speak(what, reactions[what]));

    private void Schedule(PairFloat delay, Action act)
    {
        pending.Stop();
        pending = Tasks.RunDelayed(delay.GetRandom(), act);
    }

    private void Speak(string why, ChatMessageChances chances)
    {
        bool isTooSoon = Time.Now < lastMessage + SettingsProvider.GetAIChatSettings().MessageCooldown;
        if (bot.IsAiming || limit.IsSilent || isTooSoon || Choose(chances) is not { } message) return;

        lastMessage = Time.Now;
        limit.Count();
        this.LogBot($"Message Event: {why} Reaction: {Chat.GetEmotion(message)}");
        ChatController.I.ReceiveMessage(message);

        if (WantsToSpeak)
            Schedule(SettingsProvider.GetRepeatMessageTimings(speed).Pair, () => Speak("Duplicate", chances));
    }

    /// <summary>Returns a random message, or null if the bot has no emoji or phrase that fits.</summary>
    private ChatMessage? Choose(ChatMessageChances chances)
    {
        var kind = Enum.Parse<ChatMsgType>(Pick(preferences));
        var emoji = Brought.emoji ?? [];
        var phrases = Brought.phrases ?? [];

        bool isEmoji = kind == ChatMsgType.Emoji;
        string? emotion = isEmoji
            ? chances.GetEmotionEmoji(Chat.GetEmotionsOfEmoji(emoji))
            : chances.GetEmotionPhrase(Chat.GetEmotionsOfPhrases(phrases));
        if (emotion is null) return null;

        int value = isEmoji ? (int)Chat.GetRandomEmoji(emotion, emoji) : (int)Chat.GetRandomPhrase(emotion, phrases);
        return new(kind, value);
    }
}
