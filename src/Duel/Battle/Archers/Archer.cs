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
/// The state of one archer in a battle: health, arrows, aim, status effects and turns. <see cref="Body"/> is the archer's visible body. In
/// an online duel, changes that the opponent's client has to know about must go through <see cref="Notifier"/>.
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

    /// <summary>
    /// Raised just before a status effect is added, with the source of the effect. Any effect about to be replaced is still active.
    /// </summary>
    public event Action<EffectSourceType>? PostEffectAdded;

    public event Action<IAbility>? AbilityAdded, AbilityRemoved;

    public ArcherBody Body { get; }

    public Location Location { get; }

    public Side Side => Location.Side;

    public Side OpponentSide => Side == Side.Right ? Side.Left : Side.Right;

    /// <summary>
    /// The archer's team, which determines their colour. <see cref="Look.Team.You"/> for the local player's archer, or for the left archer
    /// if two players share this computer.
    /// </summary>
    public Team Team => WearsPlayerColour ? Team.You : Team.Rival;

    public string PlayerName { get; set; }

    /// <summary>Player level, or 0 for archers without a level, such as the training dummy.</summary>
    public int PlayerLevel { get; }

    public HatType HatType { get; set; }

    public GlassesType GlassesType { get; set; }

    public BeardType BeardType { get; set; }

    public SKImage FlagTexture { get; set; }

    public ArcherBow Bow { get; }

    public int BowLevel { get; }

    public float BowDamage { get; }

    public float FlagExpBonus { get; }

    /// <summary>The bot that controls the archer, or null if there is none.</summary>
    public IBot? Bot { get; set; }

    /// <summary>Whether a player on this machine controls the archer.</summary>
    public bool IsPlayer { get; set; }

    public bool IsBot => Bot is not null;

    /// <summary>
    /// Applies changes to the archer and sends them to the opponent's client. Has no effect on the archer while the opponent's client is
    /// the authoritative one.
    /// </summary>
    public IArcherNotifier Notifier => RoundController.I.IsMaster ? networkNotifier : nullNotifier;

    /// <summary>The archer's arrows by type, including types that have run out.</summary>
    public IReadOnlyDictionary<ArrowheadType, ArrowTypeLevel> ArrowStacks => arrowStacks;

    public ArrowheadType CurrentArrowhead { get; private set; }

    public ArrowTypeLevel CurrentArrowStack => arrowStacks[CurrentArrowhead];

    /// <summary>Number of consecutive turns that the archer has skipped.</summary>
    public int SkippedTurns { get; private set; }

    /// <summary>Whether the archer has lost the round by skipping too many turns in a row.</summary>
    public bool HasSkippedTooMany => SkippedTurns >= TurnTimer.MaxSkippedTurns;

    /// <summary>Whether the archer is aiming: true from <see cref="BeginAim"/> until the shot or <see cref="EndAim"/>.</summary>
    public bool IsAiming { get; private set; }

    /// <summary>Whether the archer has already shot or skipped in this turn.</summary>
    public bool HasHadTurn { get; private set; }

    /// <summary>Aim direction: 0 is straight down, 0.5 is straight ahead, 1 is straight up.</summary>
    public float AimBlend { get; private set; }

    /// <summary>How far the bow is drawn, from 0 to 1.</summary>
    public float AimPower { get; private set; }

    /// <summary>Whether the archer was interrupted while aiming, for example by a hit.</summary>
    public bool IsAimInterrupted => Body.IsAlive() && Body.AimInterrupted;

    /// <summary>World position from which the archer's most recent arrow was shot.</summary>
    public Vector3 ShotOrigin { get; private set; }

    /// <summary>Offset added to the player's aim while an ice effect makes it waver, on the same scale as <see cref="AimBlend"/>.</summary>
    public float AimAngleOffset { get; private set; }

    /// <summary>The archer's ability slots. Empty slots are null.</summary>
    public IReadOnlyList<IAbility?> Abilities => abilities;

    private CameraBehavior? Camera => Body.Camera;

    /// <summary>Creates an archer, including their body and equipment, and places them in the level.</summary>
    /// <param name="setup">The archer's name, health and equipment.</param>
    /// <param name="kind">Whether a player, a bot or the opponent's client controls the archer.</param>
    /// <param name="position">World position of the ground below the archer.</param>
    /// <param name="template">Name of a template from <see cref="ArcherTemplates"/>, without the folder.</param>
    public static Archer Create(ArcherSetup setup, ArcherControllerKind kind, Vector2 position, string template = "Archer")
    {
        var body = Templates.Create(ArcherTemplates.Folder + template)!.Get<ArcherBody>()!;
        body.Transform.Position = new(position, 0);
        if (setup.Location.Side != Side.Left) body.Transform.Rotation = Angles.Euler(new(0, 180, 0));
        var archer = new Archer(setup, body);
        body.Construct(archer, kind);
        return archer;
    }

    private bool WearsPlayerColour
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

    /// <summary>Shoots the arrow on the bow. Does nothing if the archer isn't aiming.</summary>
    /// <param name="aim">Aim direction: 0 is straight down, 0.5 is straight ahead, 1 is straight up.</param>
    /// <param name="pull">How far the bow is drawn, from 0 to 1.</param>
    /// <param name="origin">World position from which the arrow is shot.</param>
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

    /// <summary>Shoots with <see cref="AimAngleOffset"/> added to the aim, and sends the shot to the opponent's client.</summary>
    public void ShootAndSend(float aim, float pull, Vector3 origin)
    {
        Shoot(AimAngleOffset + aim, pull, origin);
        MsgRouter.Send(MsgCodeName.ArcherShot, new ArcherShotData(
            Location, pull, AimAngleOffset + aim, origin, Level.ObstaclesController.I.GetTurnData(), Level.BirdsController.GetPosData()));
    }

    /// <summary>Sets <see cref="AimAngleOffset"/>. It is always reset to 0 for bots, which have their own aiming errors.</summary>
    public void SetAimAngleOffset(float offset) => AimAngleOffset = IsBot ? 0 : offset;

    public void ChangeArrow(ArrowheadType type)
    {
        if (type == CurrentArrowhead) return;
        var previous = CurrentArrowhead;
        CurrentArrowhead = type;
        Body.ChangeArrow(previous);
    }

    /// <summary>Starts the archer's turn: the opponent raises their shield, and the archer's status effects are applied.</summary>
    public void OnTurnBegin()
    {
        this.LogMatchmaking($"OnTurnBegin -- {Location} {TimeManager.Now}");
        RoundController.I.GetCurrentTargetArcher().Body.Shield?.SetActive(true, false, ArcherShield.DefaultForce);
        IsAiming = false;
        HasHadTurn = false;
        BeginPostEffectsTurn();
    }

    /// <summary>Ends the archer's turn, and reduces the turns left on status effects that count down at this point.</summary>
    /// <param name="skipped">Whether the archer ran out of time without shooting.</param>
    public void EndTurn(bool skipped)
    {
        IsAiming = false;
        HasHadTurn = true;
        if (!skipped) SkippedTurns = 0;
        EndPostEffectsTurn();
    }

    /// <summary>Ends the archer's turn because they ran out of time. An archer who skips too many turns in a row loses the round.</summary>
    public void SkipTurn()
    {
        SkippedTurns++;
        if (HasSkippedTooMany) RoundController.I.EndOnSkippedTurns(this);
        Body.SkipTurn();
        EndTurn(skipped: true);
    }

    /// <summary>Interrupts the archer with an electric discharge, or stops their bot at the end of the battle.</summary>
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

    /// <summary>
    /// Gives the archer an ability. Does nothing if all slots are taken or if the opponent's client is the authoritative one.
    /// </summary>
    public void AddAbility(IAbility ability)
    {
        int freeSlot = Array.IndexOf(abilities, null);
        if (!RoundController.I.IsMaster || freeSlot < 0) return;
        abilities[freeSlot] = ability;
        AbilityAdded.Raise(ability);
    }

    public void RemoveAbility(IAbility ability)
    {
        int slot = Array.IndexOf(abilities, ability);
        if (slot < 0) return;
        abilities[slot] = null;
        AbilityRemoved.Raise(ability);
    }

    public void UseAbility(IAbility ability)
    {
        RemoveAbility(ability);
        ability.Activate();
    }

    public void RaiseWon() => Won.Raise(this);
}
