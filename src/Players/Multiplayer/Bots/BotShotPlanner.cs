using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Plans a bot's turns: the arrow, the body part to aim for, the delays, the trajectory and the aiming error. Takes into account whether
/// earlier shots have hit.
/// </summary>
public sealed class BotShotPlanner : IBotLogger
{
    private readonly Archer archer;
    private readonly int difficulty;
    private readonly BotSpeedLevel speedLevel;
    private readonly Vector2[] aimPoints;
    private readonly BotArrowChoice arrowChoice;
    private readonly BotDispersion dispersion;
    private readonly BotSettings settings = SettingsProvider.GetBotSettings();
    private readonly CurveDeck aimCurves;
    private readonly CurveDeck freezeCurves = new("Freeze Curve", SettingsProvider.GetFreezeCurves());

    /// <summary>Chances of aiming at the legs, the body and the head, in this order.</summary>
    private readonly IReadOnlyList<Chance> zoneChances;

    private readonly HeadForcedShotSettings headshotSettings;

    /// <summary>Minimum and maximum delay before the bot changes its arrow and before it starts to aim, in seconds.</summary>
    private readonly PairFloat changeArrowDelay, startAimingDelay;

    /// <summary>Chances of shooting in a high arc: the first with most arrows, the second with an arc arrow.</summary>
    private readonly PairFloat arcShotChances;

    private readonly float repeatZoneChance, ignoreWindChance;

    /// <summary>Steps of the current turn. The list is reused for each plan.</summary>
    private readonly List<BotAction> steps = [];

    private Archer? target;
    private HitZone lastZone;

    /// <summary>Number of turns until the bot deliberately aims for the head.</summary>
    private int turnsUntilHeadshot;

    private bool isFirstShot = true;
    private bool lastShotHit;

    /// <summary>Whether an ice or lightning effect has been added to the bot since its last turn.</summary>
    private bool hasNewEffect;

    /// <summary>Creates the planner for a battle, and starts the bot's chat with the player.</summary>
    /// <param name="archer">The bot's archer.</param>
    /// <param name="difficulty">
    /// Skill level, starting from 1. Higher levels play better. Pass 0 for a slow bot that doesn't chat, in test battles between bots.
    /// </param>
    public BotShotPlanner(Archer archer, int difficulty)
    {
        this.archer = archer;
        this.difficulty = difficulty == 0 && RoundController.I.GameMode != GameMode.TestBotMP ? 1 : difficulty;
        int row = Math.Clamp(difficulty, 1, BotDifficulties.DIFFICULTIES_AMOUNT);
        var points = SettingsProvider.GetAimPoints();
        aimPoints = [.. (archer.OpponentSide == Side.Right ? points.Points : points.GetMirroredPoints()).Select(static point => (Vector2)point)];
        speedLevel = RollSpeedLevel();

        arrowChoice = new(archer, row);
        dispersion = new(row);
        changeArrowDelay = SettingsProvider.GetChangeArrowDelays(speedLevel).Pair;
        startAimingDelay = SettingsProvider.GetStartAimingDelays(speedLevel).Pair;
        headshotSettings = SettingsProvider.GetHeadForcedShotSettings(row);
        if (headshotSettings.Enabled) turnsUntilHeadshot = headshotSettings.Pair.GetRandom();
        repeatZoneChance = SettingsProvider.GetRepeatPartChances(row).Chance;
        zoneChances = SettingsProvider.GetPartChances(row).Chances;
        arcShotChances = SettingsProvider.GetArcShotChances(row).Pair;
        ignoreWindChance = SettingsProvider.GetIgnoreWindChances(row).Chance;
        aimCurves = new("Aim Curve", SettingsProvider.GetAimCurves(speedLevel));

        LogConfiguration(row);
        if (difficulty != 0) AIChatModule.StartChat(archer, $"{speedLevel}");
    }

    /// <summary>Plans the next turn.</summary>
    /// <returns>The steps of the turn, in order. The next call overwrites this list.</returns>
    public IReadOnlyList<BotAction> Plan()
    {
        steps.Clear();
        this.LogBot("");

        target ??= FindTarget();
        int wind = (int)PlayTerms.I.GetWind();
        var chosen = arrowChoice.ChooseArrow(target, wind);
        this.LogBot($"Wind: {wind}");
        this.LogBot($"Choosen Arrow: {chosen}");

        if (chosen != archer.CurrentArrowhead)
        {
            AddDelay("Change Arrow Delay", changeArrowDelay);
            steps.Add(new BotWaitBodyAction(archer, chosen));
        }

        this.LogBot(ChooseZone());
        AddDelay("Start Aiming Delay", startAimingDelay);
        AddShot(chosen);
        steps.Add(new BotFinishTurnAction(archer));

        lastShotHit = hasNewEffect = false;
        if (headshotSettings.Enabled) this.LogBot($"Turns To Head Forced Shot: {turnsUntilHeadshot}");
        this.LogBot("");
        return steps.AsReadOnly();
    }

    /// <summary>Returns a random speed level, weighted by difficulty.</summary>
    private BotSpeedLevel RollSpeedLevel()
    {
        int row = Math.Clamp(difficulty, 0, BotDifficulties.DIFFICULTIES_AMOUNT);
        if (row == 0) return BotSpeedLevel.Tutor;
        var chances = SettingsProvider.GetAimSpeedChances(row);
        LogChances(chances.Chances);
        return BotSpeedLevel.Fast + MathUtils.GetRandomIndex(chances.GetWeightsArray());
    }

    /// <summary>Returns the archer to shoot at. Also starts tracking hits on that archer, and status effects on the bot.</summary>
    private Archer FindTarget()
    {
        var found = RoundController.I.GetCurrentTargetArcher();
        found.Body.HitReceived += OnTargetHit;
        archer.PostEffectAdded += OnPostEffectAdded;
        return found;
    }

    /// <summary>Called when anything hits the target. Burn damage doesn't count as a hit.</summary>
    private void OnTargetHit(float amount, DamageKind kind) => lastShotHit |= amount <= 0 || kind != DamageKind.Fire;

    private void OnPostEffectAdded(EffectSourceType source) =>
        hasNewEffect |= source is EffectSourceType.Arrow_Ice or EffectSourceType.Arrow_Tesla && !archer.IsPostEffectOnWispling(source);

    /// <summary>Adds a random delay to the turn.</summary>
    /// <param name="name">Name of the delay in the log.</param>
    /// <param name="range">Minimum and maximum delay, in seconds.</param>
    private void AddDelay(string name, PairFloat range)
    {
        float delay = range.GetRandom();
        this.LogBot($"{name}: {delay}");
        steps.Add(new BotDelayAction(archer, delay));
    }

    /// <summary>Chooses the body part to aim for.</summary>
    /// <returns>The reason for the choice, for the log.</returns>
    private string ChooseZone()
    {
        if (headshotSettings.Enabled && turnsUntilHeadshot <= 0 && !lastShotHit) return ForceHeadShot();
        if (headshotSettings.Enabled) turnsUntilHeadshot--;

        this.LogBot($"Repeat Shot Chance {repeatZoneChance}");
        if (lastZone != HitZone.None && lastShotHit && Rnd.Chance(repeatZoneChance))
        {
            SetTargetZone(lastZone);
            return $"Repeat Shot In {lastZone}";
        }

        int draw = Rnd.Random(1, 101);
        if (headshotSettings.Enabled && turnsUntilHeadshot <= 0) return ForceHeadShot();

        float legsChance = zoneChances[0].Value * 100;
        float bodyChance = zoneChances[1].Value * 100;
        if (draw <= legsChance) SetTargetZone(HitZone.Legs);
        else if (draw <= legsChance + bodyChance) SetTargetZone(HitZone.Body);
        else SetTargetZone(HitZone.Head);
        return $"Common Shot In {lastZone}";
    }

    private string ForceHeadShot()
    {
        turnsUntilHeadshot = headshotSettings.Pair.GetRandom();
        SetTargetZone(HitZone.Head);
        return "Forced Shot In Head";
    }

    private void SetTargetZone(HitZone zone)
    {
        lastZone = zone;
        target!.Body.Stuff.PlaceTarget(zone);
    }

    /// <summary>Adds the aiming step to the turn.</summary>
    private void AddShot(ArrowheadType arrow)
    {
        var (isArc, ignoreWind) = ChooseTrajectory(arrow);
        bool isFrozen = archer.IsPostEffectOnWispling(EffectSourceType.Arrow_Ice);
        bool isElectrified = archer.IsPostEffectOnWispling(EffectSourceType.Arrow_Tesla);
        var effect = EffectSourceType.None;
        if (isFrozen) effect = EffectSourceType.Arrow_Ice;
        else if (isElectrified) effect = EffectSourceType.Arrow_Tesla;

        float fullTime = GetAimTiming(effect).GetRandom();
        float actualTime = isFrozen ? fullTime * SettingsProvider.GetFreezeAimDurationRatio().Pair.GetRandom() : fullTime;
        var curve = (isFrozen ? freezeCurves : aimCurves).Next();

        if (isFirstShot && effect == EffectSourceType.None) dispersion.SetDispersionIndex(0);
        else dispersion.UpdateDispersionIndex(effect, hasNewEffect, lastShotHit);
        isFirstShot = false;

        this.LogBot($"Full Aiming Time: {fullTime}");
        this.LogBot($"Actual Aiming Time: {actualTime}");
        this.LogBot($"CurrentDispersionIndex: {dispersion.DispersionIndex}");
        steps.Add(new BotAimAction(archer, aimPoints, GetRandomError(isArc), actualTime, fullTime, curve, isArc, ignoreWind, isFrozen));
    }

    /// <summary>Decides whether to shoot in a high arc, and whether to ignore the wind.</summary>
    private (bool IsArc, bool IgnoreWind) ChooseTrajectory(ArrowheadType arrow)
    {
        if (!ObstaclesController.I.IsDirectShotAvailable())
        {
            this.LogBot("Forced Arc Shot");
            this.LogBot("Forced Ignore Wind Chances: false");
            return (true, false);
        }

        bool isArc = false;
        if (arrowChoice.ArcShotAllowed)
        {
            this.LogBot("Arc Shot Enabled");
            float chance = GetArcShotChance(arrow);
            this.LogBot($"Arc Shot Chance: {chance}");
            isArc = Roll("Arc Shot Chances", chance);
        }
        else this.LogBot("Arc Shot Disabled");

        return (isArc, Roll("Ignore Wind Chances", ignoreWindChance));
    }

    private float GetArcShotChance(ArrowheadType arrow)
    {
        if (arrow == ArrowheadType.Arc) return arcShotChances.Second;
        return ObstaclesController.I.HasNoTransporters ? 0 : arcShotChances.First;
    }

    /// <summary>
    /// Returns the minimum and maximum time that the bot aims, in seconds. Frozen bots all use the same range, regardless of their speed
    /// level.
    /// </summary>
    private PairFloat GetAimTiming(EffectSourceType effect) => effect switch
    {
        EffectSourceType.Arrow_Ice => SettingsProvider.GetAimTimings(BotSpeedLevel.Medium).Pair,
        EffectSourceType.Arrow_Tesla => SettingsProvider.GetTeslaPostEffectAimTiming().Pair,
        _ => SettingsProvider.GetAimTimings(speedLevel).Pair,
    };

    /// <summary>Returns a random aiming error, on the same scale as the aim. Negative values aim too low.</summary>
    private float GetRandomError(bool isArc)
    {
        var range = dispersion.GetRange(isArc);
        float hundredths = range.GetRandom();
        if (Rnd.Chance(settings.ChanceInverseDispertion)) hundredths = -hundredths;
        this.LogBot($"Dispersion: {hundredths}");
        this.LogBot($"Dispersion Pair: {range}");
        return hundredths * 0.01f;
    }

    private bool Roll(string name, float chance)
    {
        bool succeeds = Rnd.Chance(chance);
        this.LogBot($"{name}: {(succeeds ? "true" : "false")}");
        return succeeds;
    }

    private void LogConfiguration(int row)
    {
        if (MultiplayerStuff.Exists) LogEquipment(MultiplayerStuff.I.GetPlayerData((byte)archer.Side));

        foreach (var (name, value) in new (string, object)[]
        {
            ("Difficulty", difficulty),
            ("Speed Lvl", speedLevel),
            ("Aim Timing", SettingsProvider.GetAimTimings(speedLevel).Pair),
            ("Change Arrow Delay", changeArrowDelay),
            ("Start Aiming Delay", startAimingDelay),
            ("Turns To Head Forced Shot", headshotSettings.Pair),
            ("Repeat Shot Chance", repeatZoneChance),
            ("Arc Shot Chances", arcShotChances),
            ("Random Dispersion Chance", SettingsProvider.GetRandomDispersionChances(row).Chance),
            ("Ignore Wind Chance", ignoreWindChance),
            ("Random Arrow Chance", SettingsProvider.GetRandomArrowChances(row).Chance),
            ("Post Effect Arrow Chance", SettingsProvider.GetPostEffectArrowsChances(row).Chance),
            ("Wind Arrow Chance", SettingsProvider.GetWindArrowsChances(row).Chance),
            ("Index Dispertion Arrow ICE", settings.ChangeIndexDispertionArrowICE),
            ("Index Dispertion Arrow TESLA", settings.ChangeIndexDispertionArrowTESLA),
            ("Chance Inverse Disperion", settings.ChanceInverseDispertion),
        })
            this.LogBot($"{name}: {value}");

        LogChances(zoneChances);
        this.LogBot(headshotSettings.Enabled ? $"Turns To Head Forced Shot: {turnsUntilHeadshot}" : "Turns To Head Forced Shot Disabled");
    }

    private void LogEquipment(PlayerStartSyncData bot)
    {
        this.LogBot($"Heart {bot.Heart}");
        this.LogBot($"Shield {bot.ShieldLevel}");
        this.LogBot($"Bow {bot.BowLevel}");
        foreach (var stack in archer.ArrowStacks.Values) this.LogBot($"{stack.ArrowType} {stack.GetLevel()} lvl");
    }

    private void LogChances(IEnumerable<Chance> chances) =>
        this.LogBot(string.Concat(chances.Take(3).Select(static chance => $"{chance.Name}: {chance.Value} ")));
}
