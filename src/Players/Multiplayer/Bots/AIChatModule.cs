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
/// What a bot says in a battle: it answers the player, and reacts to what both shoot and hit. Some bots never do. One reaction waits at a time, and while the bot
/// aims it says nothing.
/// </summary>
public sealed class AIChatModule : IBotLogger
{
    private readonly Archer bot;
    private readonly string speed;
    private readonly float messageChance;
    private readonly ChancesSettings preferences;
    private readonly Dictionary<string, ChatMessageChances> answers = SettingsProvider.GetOpponentMessageReactions().GetMap(), reactions = SettingsProvider.GetEventReactions().GetMap();
    private readonly ChatLimit limit = new();
    private TaskInfo pending;
    private (Archer Shooter, string Event, PairFloat Delay)? afterShot;
    private float lastMessage = float.NegativeInfinity;
    private bool isBound, isAnswering;

    private AIChatModule(Archer bot, string speed)
    {
        (this.bot, this.speed) = (bot, speed);
        messageChance = SettingsProvider.GetMessageChances(Rnd.Random(0, SettingsProvider.GetAIChatSettings().BehavioursAmount)).Chance;
        string preference = Pick(SettingsProvider.GetPreferencesChances());
        preferences = SettingsProvider.GetMessagePreferences(preference);
        this.LogBot($"Message Chance: {messageChance}");
        this.LogBot($"Message Preferences: {preference}");
        var (turns, chat) = (TurnController.I, ChatController.I);
        bot.Body.Listen(() => turns.TurnStarted += OnTurnStarted, () => turns.TurnStarted -= OnTurnStarted);
        bot.Body.Listen(() => chat.MessageSent += OnPlayerSpoke, () => chat.MessageSent -= OnPlayerSpoke);
    }

    private static ChatSettings Chat => SettingsProvider.GetChatSettings();

    /// <summary>What it can say.</summary>
    private FullCustomization Brought => MultiplayerStuff.I.GetPlayerData((byte)bot.Side).Customization;

    private bool WantsToSpeak => !limit.IsSilent && !isAnswering && Rnd.Chance(messageChance);

    private static string Pick(ChancesSettings from) => from.Chances[MathUtils.GetRandomIndex(from.GetWeightsArray())].Name;

    /// <summary>For the whole battle, if there is somebody to talk to.</summary>
    /// <param name="bot">The player's rival.</param>
    /// <param name="speed">How fast it thinks: a name of <see cref="BotSpeedLevel"/>.</param>
    public static void Join(Archer bot, string speed)
    {
        if (MultiplayerStuff.Exists && MultiplayerStuff.I.OwnLocation.Side == bot.OpponentSide) _ = new AIChatModule(bot, speed);
    }

    private void OnTurnStarted(Location shooter)
    {
        if (!isBound) Bind();
        afterShot = null;
        if (!WantsToSpeak) return;
        bool isOwn = shooter == bot.Location;
        if (Pick(isOwn ? SettingsProvider.GetBotTurnChances() : SettingsProvider.GetOpponentTurnChances()) == "Before")
        {
            if (isOwn) React("StartBotTurn", SettingsProvider.GetBotTurnBeforeAimingTimings(speed).Pair);
            else React("StartOpponentTurn", SettingsProvider.GetOpponentTurnBeforeShotTimings(speed).Pair);
        }
        else afterShot = isOwn
            ? (bot, "BotShot", SettingsProvider.GetBotTurnAfterShotTimings(speed).Pair)
            : (RoundController.I.GetArcherByLocation(shooter), "OpponentShot", SettingsProvider.GetOpponentTurnAfterShotTimings(speed).Pair);
    }

    /// <summary>When it was made, its rival needn't have been there yet.</summary>
    private void Bind()
    {
        isBound = true;
        foreach (var archer in new[] { bot, RoundController.I.GetArcher(bot.OpponentSide, 0) }) archer.Body.ArrowShot += arrow => OnArrowShot(archer, arrow);
    }

    private void OnArrowShot(Archer shooter, ArrowController arrow)
    {
        string shot = shooter == bot ? "Bot" : "Opponent", victim = shooter == bot ? "OpponentHit" : "BotHit";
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
            else if (hit.IsHitBox) ReactToArrow(victim);
        }
    }

    private void ReactToArrow(string what)
    {
        if (WantsToSpeak) React(what, SettingsProvider.GetArrowTimings(speed).Pair);
    }

    private void OnPlayerSpoke(ChatMessage message)
    {
        if (!WantsToSpeak || !answers.TryGetValue(Chat.GetEmotion(message), out var chances)) return;
        (afterShot, isAnswering) = (null, true);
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
        if (WantsToSpeak) Schedule(SettingsProvider.GetRepeatMessageTimings(speed).Pair, () => Speak("Duplicate", chances));
    }

    private ChatMessage? Choose(ChatMessageChances chances)
    {
        var kind = Enum.Parse<ChatMsgType>(Pick(preferences));
        var (emoji, phrases) = (Brought.emoji ?? [], Brought.phrases ?? []);
        string? emotion = kind == ChatMsgType.Emoji ? chances.GetEmotionEmoji(Chat.GetEmotionsOfEmoji(emoji)) : chances.GetEmotionPhrase(Chat.GetEmotionsOfPhrases(phrases));
        if (emotion is null) return null;
        return new(kind, kind == ChatMsgType.Emoji ? (int)Chat.GetRandomEmoji(emotion, emoji) : (int)Chat.GetRandomPhrase(emotion, phrases));
    }
}
