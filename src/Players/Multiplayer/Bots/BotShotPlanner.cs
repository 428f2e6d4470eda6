using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Decides what a bot does in a turn: the arrow, what it aims at, how long it hesitates and aims, and how far it errs. It remembers what came of its shots for the
/// whole battle.
/// </summary>
public sealed class BotShotPlanner : IBotLogger
{
    private readonly Archer archer;
    private readonly int difficulty;
    private readonly BotSpeedLevel speed;
    private readonly Vector2[] aimPoints;
    private readonly BotArrowChoice arrows;
    private readonly BotDispersion dispersion;
    private readonly BotSettings settings = SettingsProvider.GetBotSettings();
    private readonly CurveDeck aimCurves, freezeCurves = new("Freeze Curve", SettingsProvider.GetFreezeCurves());
    private readonly IReadOnlyList<Chance> partChances;
    private readonly HeadForcedShotSettings headForced;
    private readonly PairFloat changeArrowDelay, startAimingDelay, arcShotChances;
    private readonly float repeatZoneChance, ignoreWindChance;
    private readonly List<BotAction> steps = [];

    private Archer? target;
    private HitZone lastZone;
    private int headForcedCounter;
    private bool firstShot = true, lastShotHit, newEffect;

    /// <param name="archer">The bot's.</param>
    /// <param name="difficulty">From 1; the higher, the better it plays. 0 is for the trial of bots, where it takes its time.</param>
    public BotShotPlanner(Archer archer, int difficulty)
    {
        this.archer = archer;
        this.difficulty = difficulty == 0 && RoundController.I.GameMode != GameMode.TestBotMP ? 1 : difficulty;
        int row = Math.Clamp(difficulty, 1, BotDifficulties.DIFFICULTIES_AMOUNT);
        var points = SettingsProvider.GetAimPoints();
        aimPoints = [.. (archer.OpponentSide == Side.Right ? points.Points : points.GetMirroredPoints()).Select(static point => (Vector2)point)];
        speed = RollSpeedLevel();

        (arrows, dispersion) = (new(archer, row), new(row));
        changeArrowDelay = SettingsProvider.GetChangeArrowDelays(speed).Pair;
        startAimingDelay = SettingsProvider.GetStartAimingDelays(speed).Pair;
        headForced = SettingsProvider.GetHeadForcedShotSettings(row);
        if (headForced.Enabled) headForcedCounter = headForced.Pair.GetRandom();
        repeatZoneChance = SettingsProvider.GetRepeatPartChances(row).Chance;
        partChances = SettingsProvider.GetPartChances(row).Chances;
        arcShotChances = SettingsProvider.GetArcShotChances(row).Pair;
        ignoreWindChance = SettingsProvider.GetIgnoreWindChances(row).Chance;
        aimCurves = new("Aim Curve", SettingsProvider.GetAimCurves(speed));
        LogConfiguration(row);
        if (difficulty != 0) AIChatModule.Join(archer, $"{speed}");
    }

    /// <summary>The steps of one turn, in their order. The next plan uses the same list.</summary>
    public IReadOnlyList<BotAction> Plan()
    {
        steps.Clear();
        this.LogBot("");
        target ??= FindTarget();
        int wind = (int)PlayTerms.I.GetWind();
        var chosen = arrows.ChooseArrow(target, wind);
        this.LogBot($"Wind: {wind}");
        this.LogBot($"Choosen Arrow: {chosen}");
        if (chosen != archer.CurrentArrowhead)
        {
            Hesitate("Change Arrow Delay", changeArrowDelay);
            steps.Add(new BotWaitBodyAction(archer, chosen));
        }
        this.LogBot(ChooseZone());
        Hesitate("Start Aiming Delay", startAimingDelay);
        AddShot(chosen);
        steps.Add(new BotFinishTurnAction(archer));

        lastShotHit = newEffect = false;
        if (headForced.Enabled) this.LogBot($"Turns To Head Forced Shot: {headForcedCounter}");
        this.LogBot("");
        return steps.AsReadOnly();
    }

    /// <summary>Some bots are quick, some take their time.</summary>
    private BotSpeedLevel RollSpeedLevel()
    {
        int row = Math.Clamp(difficulty, 0, BotDifficulties.DIFFICULTIES_AMOUNT);
        if (row == 0) return BotSpeedLevel.Tutor;
        var chances = SettingsProvider.GetAimSpeedChances(row);
        LogChances(chances.Chances);
        return BotSpeedLevel.Fast + MathUtils.GetRandomIndex(chances.GetWeightsArray());
    }

    private Archer FindTarget()
    {
        var found = RoundController.I.GetCurrentTargetArcher();
        found.Body.HitReceived += OnTargetHit;
        archer.PostEffectAdded += OnPostEffectAdded;
        return found;
    }

    /// <summary>Fire that burns on is no new hit.</summary>
    private void OnTargetHit(float amount, DamageKind kind) => lastShotHit |= amount <= 0 || kind != DamageKind.Fire;

    private void OnPostEffectAdded(EffectSourceType source) =>
        newEffect |= source is EffectSourceType.Arrow_Ice or EffectSourceType.Arrow_Tesla && !archer.IsPostEffectOnWispling(source);

    private void Hesitate(string name, PairFloat range)
    {
        float delay = range.GetRandom();
        this.LogBot($"{name}: {delay}");
        steps.Add(new BotDelayAction(archer, delay));
    }

    /// <returns>Why, for the log.</returns>
    private string ChooseZone()
    {
        if (headForced.Enabled && headForcedCounter <= 0 && !lastShotHit) return ForceHeadShot();
        if (headForced.Enabled) headForcedCounter--;
        this.LogBot($"Repeat Shot Chance {repeatZoneChance}");
        if (lastZone != HitZone.None && lastShotHit && Rnd.Chance(repeatZoneChance))
        {
            SetTargetZone(lastZone);
            return $"Repeat Shot In {lastZone}";
        }
        int draw = Rnd.Random(1, 101);
        if (headForced.Enabled && headForcedCounter <= 0) return ForceHeadShot();
        float legs = partChances[0].Value * 100, body = partChances[1].Value * 100;
        SetTargetZone(draw <= legs ? HitZone.Legs : draw <= legs + body ? HitZone.Body : HitZone.Head);
        return $"Common Shot In {lastZone}";
    }

    private string ForceHeadShot()
    {
        headForcedCounter = headForced.Pair.GetRandom();
        SetTargetZone(HitZone.Head);
        return "Forced Shot In Head";
    }

    private void SetTargetZone(HitZone zone)
    {
        lastZone = zone;
        target!.Body.Stuff.PlaceTarget(zone);
    }

    private void AddShot(ArrowheadType arrow)
    {
        var (isArc, ignoreWind) = ChooseWay(arrow);
        bool isFrozen = archer.IsPostEffectOnWispling(EffectSourceType.Arrow_Ice), isElectrified = archer.IsPostEffectOnWispling(EffectSourceType.Arrow_Tesla);
        var effect = isFrozen ? EffectSourceType.Arrow_Ice : isElectrified ? EffectSourceType.Arrow_Tesla : EffectSourceType.None;
        float full = GetAimTiming(effect).GetRandom(), actual = isFrozen ? full * SettingsProvider.GetFreezeAimDurationRatio().Pair.GetRandom() : full;
        var curve = (isFrozen ? freezeCurves : aimCurves).Next();
        if (firstShot && effect == EffectSourceType.None) dispersion.SetDispersionIndex(0);
        else dispersion.UpdateDispersionIndex(effect, newEffect, lastShotHit);
        firstShot = false;
        this.LogBot($"Full Aiming Time: {full}");
        this.LogBot($"Actual Aiming Time: {actual}");
        this.LogBot($"CurrentDispersionIndex: {dispersion.DispersionIndex}");
        steps.Add(new BotAimAction(archer, aimPoints, DrawError(isArc), actual, full, curve, isArc, ignoreWind, isFrozen));
    }

    /// <summary>High or flat, and with or without a thought for the wind.</summary>
    private (bool IsArc, bool IgnoreWind) ChooseWay(ArrowheadType arrow)
    {
        if (!ObstaclesController.I.IsDirectShotAvailable())
        {
            this.LogBot("Forced Arc Shot");
            this.LogBot("Forced Ignore Wind Chances: false");
            return (true, false);
        }
        bool isArc = false;
        if (arrows.ArcShotAllowed)
        {
            this.LogBot("Arc Shot Enabled");
            float chance = arrow == ArrowheadType.Arc ? arcShotChances.Second : ObstaclesController.I.HasNoTransporters ? 0 : arcShotChances.First;
            this.LogBot($"Arc Shot Chance: {chance}");
            isArc = Roll("Arc Shot Chances", chance);
        }
        else this.LogBot("Arc Shot Disabled");
        return (isArc, Roll("Ignore Wind Chances", ignoreWindChance));
    }

    /// <summary>Cold hands take as long as those of a bot of middling speed, whatever its own.</summary>
    private PairFloat GetAimTiming(EffectSourceType effect) => effect switch
    {
        EffectSourceType.Arrow_Ice => SettingsProvider.GetAimTimings(BotSpeedLevel.Medium).Pair,
        EffectSourceType.Arrow_Tesla => SettingsProvider.GetTeslaPostEffectAimTiming().Pair,
        _ => SettingsProvider.GetAimTimings(speed).Pair,
    };

    /// <summary>As a part of the aim.</summary>
    private float DrawError(bool isArc)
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
            ("Speed Lvl", speed),
            ("Aim Timing", SettingsProvider.GetAimTimings(speed).Pair),
            ("Change Arrow Delay", changeArrowDelay),
            ("Start Aiming Delay", startAimingDelay),
            ("Turns To Head Forced Shot", headForced.Pair),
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
        LogChances(partChances);
        this.LogBot(headForced.Enabled ? $"Turns To Head Forced Shot: {headForcedCounter}" : "Turns To Head Forced Shot Disabled");
    }

    private void LogEquipment(PlayerStartSyncData bot)
    {
        this.LogBot($"Heart {bot.Heart}");
        this.LogBot($"Shield {bot.ShieldLevel}");
        this.LogBot($"Bow {bot.BowLevel}");
        foreach (var stack in archer.ArrowStacks.Values) this.LogBot($"{stack.ArrowType} {stack.GetLevel()} lvl");
    }

    private void LogChances(IEnumerable<Chance> chances) => this.LogBot(string.Concat(chances.Take(3).Select(static chance => $"{chance.Name}: {chance.Value} ")));
}
