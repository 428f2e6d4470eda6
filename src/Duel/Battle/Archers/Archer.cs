using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>
/// One archer of a round: where he stands, who moves him, what he has left and what has befallen him. What one sees of him is his <see cref="Body"/>.
/// Whatever the other player's game must hear of goes through his <see cref="Notifier"/>.
/// </summary>
public sealed partial class Archer : IMatchmakingLogger
{
    private readonly IArcherNotifier networkNotifier, nullNotifier;
    private readonly Dictionary<ArrowheadType, ArrowTypeLevel> arrowStacks = [];
    private readonly IAbility?[] abilities = new IAbility?[3];

    public Archer(ArcherSetup setup, ArcherBody body)
    {
        (Body, Location, PlayerName, PlayerLevel, FlagTexture) = (body, setup.Location, setup.Name, setup.PlayerLevel, setup.Flag);
        ShieldSize = setup.ShieldSize;
        (health, shieldHealth) = (new(setup.Health), new(setup.Shield));
        (BowLevel, BowDamage, FlagExpBonus) = (setup.BowLevel, setup.BowParams.Damage, setup.FlagExpBonus);
        (HatType, GlassesType, BeardType) = (setup.Look.HatType, setup.Look.GlassesType, setup.Look.BeardType);
        CurrentArrowhead = setup.CurrentArrowhead;
        foreach (var (type, level, amount) in setup.Arrows) arrowStacks[type] = new(type, level, amount);
        (networkNotifier, nullNotifier) = (new ArcherNetworkNotifier(this), new NullArcherNotifier(this));
        Bow = ArcherBow.Create(setup.Bow, body.Stuff, setup.BowLevel);
    }

    public event Action<Archer>? Won;

    /// <summary>An effect has come over him, perhaps in the place of another.</summary>
    public event Action<EffectSourceType>? PostEffectAdded;

    public event Action<IAbility>? AbilityAdded, AbilityRemoved;

    public ArcherBody Body { get; }

    public Location Location { get; }

    public Side Side => Location.Side;

    public Side OpponentSide => Side == Side.Right ? Side.Left : Side.Right;

    /// <summary>Whose colour he bears: the player's own or that of his rival. With two players at one machine the left one has the first.</summary>
    public Team Team => BearsOwnColour ? Team.You : Team.Rival;

    public string PlayerName { get; set; }

    /// <inheritdoc cref="ArcherSetup.PlayerLevel"/>
    public int PlayerLevel { get; }

    public HatType HatType { get; set; }

    public GlassesType GlassesType { get; set; }

    public BeardType BeardType { get; set; }

    public SKImage FlagTexture { get; set; }

    public ArcherBow Bow { get; }

    public int BowLevel { get; }

    public float BowDamage { get; }

    public float FlagExpBonus { get; }

    /// <summary>Set while a bot moves him.</summary>
    public IBot? Bot { get; set; }

    /// <summary>A player at this machine moves him.</summary>
    public bool IsPlayer { get; set; }

    public bool IsBot => Bot is not null;

    /// <summary>The way to change him: in the game that decides the turn it does so and tells the other, else it does nothing.</summary>
    public IArcherNotifier Notifier => RoundController.I.IsMaster ? networkNotifier : nullNotifier;

    /// <summary>One for each kind of arrow that he has brought, also when it is used up.</summary>
    public IReadOnlyDictionary<ArrowheadType, ArrowTypeLevel> ArrowStacks => arrowStacks;

    public ArrowheadType CurrentArrowhead { get; private set; }

    public ArrowTypeLevel CurrentArrowStack => arrowStacks[CurrentArrowhead];

    /// <summary>Turns without a shot, one after the other.</summary>
    public int SkippedTurns { get; private set; }

    /// <summary>That costs him the round.</summary>
    public bool HasSkippedTooMany => SkippedTurns >= TurnTimer.MaxSkippedTurns;

    /// <summary>Between <see cref="BeginAim"/> and the shot or <see cref="EndAim"/>.</summary>
    public bool IsAiming { get; private set; }

    /// <summary>In this turn he has shot, or let it pass.</summary>
    public bool HasHadTurn { get; private set; }

    /// <summary>0 down, 0.5 ahead, 1 up.</summary>
    public float AimBlend { get; private set; }

    /// <summary>0 to 1.</summary>
    public float AimPower { get; private set; }

    /// <summary>Something has come over him while he aimed.</summary>
    public bool IsAimInterrupted => Body.IsAlive() && Body.AimInterrupted;

    /// <summary>Where the last shot began.</summary>
    public Vector3 ShotOrigin { get; private set; }

    /// <summary>Added to what he aims at: he trembles with cold.</summary>
    public float AimAngleOffset { get; private set; }

    public IReadOnlyList<IAbility?> Abilities => abilities;

    private CameraBehavior? Camera => Body.Camera;

    /// <summary>Puts an archer where he stands, with all that belongs to him.</summary>
    /// <param name="setup">What he brings.</param>
    /// <param name="kind">Who moves him.</param>
    /// <param name="place">The ground below him.</param>
    /// <param name="template">One of <see cref="ArcherTemplates"/>.</param>
    public static Archer Create(ArcherSetup setup, ArcherControllerKind kind, Vector2 place, string template = "Archer")
    {
        var body = Templates.Create(ArcherTemplates.Folder + template)!.Get<ArcherBody>()!;
        body.Transform.Position = new(place, 0);
        if (setup.Location.Side != Side.Left) body.Transform.Rotation = Angles.Euler(new(0, 180, 0));
        var archer = new Archer(setup, body);
        body.Construct(archer, kind);
        return archer;
    }

    private bool BearsOwnColour
    {
        get
        {
            if (MultiplayerStuff.Exists) return Location == MultiplayerStuff.I.OwnLocation;
            bool isTraining = RoundController.Exists && RoundController.I.GameMode == GameMode.Training;
            return isTraining ? Body.ControllerKind == ArcherControllerKind.Input : Side == Side.Left;
        }
    }

    public ArrowTypeLevel[] GetArrowStacks() => GameUtils.GetArrowTypeLevels(arrowStacks);

    public bool HasArrows(ArrowheadType type) => arrowStacks.TryGetValue(type, out var stack) && stack.GetAmount() != 0;

    public void BeginAim()
    {
        IsAiming = true;
        Body.BeginAim();
    }

    public void PullAim(float aim, float pull)
    {
        (AimBlend, AimPower) = (aim, pull);
        Body.PullAim(aim, pull);
    }

    public void EndAim()
    {
        if (!IsAiming) return;
        IsAiming = false;
        Body.EndAim();
    }

    /// <param name="aim">See <see cref="AimBlend"/>.</param>
    /// <param name="pull">See <see cref="AimPower"/>.</param>
    /// <param name="origin">Where the arrow is now.</param>
    public void Shoot(float aim, float pull, Vector3 origin)
    {
        if (!IsAiming) return;
        ShotOrigin = origin;
        RoundController.I.GetArcher(OpponentSide, 0).Body.SetPhysicsUpdate(true);
        IsAiming = false;
        PullAim(aim, pull);
        CurrentArrowStack.Shots++;
        CurrentArrowStack.Spend(1);
        Body.Shoot();
    }

    /// <summary>Shoots, and tells the other player's game.</summary>
    public void ShootAndSend(float aim, float pull, Vector3 origin)
    {
        Shoot(AimAngleOffset + aim, pull, origin);
        MsgRouter.Send(MsgCodeName.ArcherShot, new ArcherShotData(
            Location, pull, AimAngleOffset + aim, origin, Level.ObstaclesController.I.GetTurnData(), Level.BirdsController.GetPosData()));
    }

    /// <summary>A bot's aim has its own errors.</summary>
    public void SetAimAngleOffset(float offset)
    {
        if (!IsBot) AimAngleOffset = offset;
    }

    public void ChangeArrow(ArrowheadType type)
    {
        if (type == CurrentArrowhead) return;
        var previous = CurrentArrowhead;
        CurrentArrowhead = type;
        Body.ChangeArrow(previous);
    }

    /// <summary>His turn begins.</summary>
    public void OnTurnBegin()
    {
        this.LogMatchmaking($"OnTurnBegin -- {Location} {TimeManager.Now}");
        RoundController.I.GetCurrentTargetArcher().Body.Shield?.SetActive(true, false, ArcherShield.DefaultForce);
        (IsAiming, HasHadTurn) = (false, false);
        BeginPostEffectsTurn();
    }

    /// <param name="skipped">He has let it pass.</param>
    public void EndTurn(bool skipped)
    {
        (IsAiming, HasHadTurn) = (false, true);
        if (!skipped) SkippedTurns = 0;
        EndPostEffectsTurn();
    }

    /// <summary>His time is over, and he hasn't shot.</summary>
    public void SkipTurn()
    {
        SkippedTurns++;
        if (HasSkippedTooMany) RoundController.I.EndOnSkippedTurns(this);
        Body.SkipTurn();
        EndTurn(skipped: true);
    }

    public void Interact(ElectroAction action)
    {
        switch (action)
        {
            case ElectroAction.Discharge:
                Body.ReactToDischarge();
                if (!IsBot) return;
                IsAiming = false;
                Bot!.Pause();
                break;
            case ElectroAction.Stop:
                if (!IsBot) return;
                IsAiming = false;
                Bot!.Stop();
                break;
            default: throw new UnsupportedValueException(action);
        }
    }

    public void ResumeBot() => Bot?.Resume();

    /// <summary>Only the game that decides the turn hands them out; who has three gets no more.</summary>
    public void AddAbility(IAbility ability)
    {
        int free = Array.IndexOf(abilities, null);
        if (!RoundController.I.IsMaster || free < 0) return;
        abilities[free] = ability;
        AbilityAdded.Raise(ability);
    }

    public void RemoveAbility(IAbility ability)
    {
        int place = Array.IndexOf(abilities, ability);
        if (place < 0) return;
        abilities[place] = null;
        AbilityRemoved.Raise(ability);
    }

    public void UseAbility(IAbility ability)
    {
        RemoveAbility(ability);
        ability.Activate();
    }

    public void RaiseWon() => Won.Raise(this);
}
