using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// What one sees of an archer, and what can be hit. It does one thing at a time: see <see cref="ActionKeeper"/>. What happens to it when he is hit, and what he
/// wears and holds, stands in the other parts.
/// </summary>
public sealed partial class ArcherBody : Script
{
    /// <summary>Seconds in which he stands about before he grows restless.</summary>
    private const float MinIdleSeconds = 5, MaxIdleSeconds = 12;

    private float patience = MinIdleSeconds;
    private string stance = "stand";
    private bool isAiming, holdsUpShield, wantsArrow, hasWon;

    public Archer Archer { get; private set; } = null!;

    public ArcherControllerKind ControllerKind { get; private set; }

    public BodyStuff Stuff { get; private set; } = null!;

    public ArcherFigure Figure { get; private set; } = null!;

    public ActionKeeper Keeper { get; private set; } = null!;

    public ArrowFactory ArrowFactory { get; private set; } = null!;

    public ArcherBow Bow => Archer.Bow;

    /// <summary>Does nothing else and is alive: he can act.</summary>
    public bool IsReady => Keeper.IsIdle && !Archer.IsDead;

    public Vector2 Position => Transform.Position.XY();

    /// <summary>1 to the right, -1 to the left.</summary>
    public float Facing => Archer.Side == Side.Left ? 1 : -1;

    /// <summary>Something has come over him while he aimed.</summary>
    public bool AimInterrupted { get; private set; }

    /// <summary>Of the arrow in his hand or on the bow.</summary>
    public Vector3 ArrowPosition => Stuff.HandArrowPlace.Position;

    internal bool IsDummyBattle => RoundController.I.IsDummyBattle;

    internal bool IsTrainingBattle => RoundController.I.GameMode == GameMode.Training;

    internal CameraBehavior? Camera => RoundCamera.Exists ? RoundCamera.I.Behavior : null;

    /// <summary>Once, after he has been put where he stands.</summary>
    public void Construct(Archer archer, ArcherControllerKind kind)
    {
        (Archer, ControllerKind) = (archer, kind);
        ArrowFactory = new(archer);
        Figure.Become(new Wispling(archer.Team, stance: archer.ShieldSize == ShieldSize.None ? "stand" : "guard", face: (int)Facing) { IsDoll = Figure.IsDoll });
        Listen(Figure.Motion);
        Stuff.Bind(archer);
        Flag = FlagstuffController.Create(archer);
        Equip();
        LiftPoint = Position + new Vector2(0, LiftHeight);
        Stand(RestingStance);
        archer.Won += _ => Cheer();
    }

    public void BeginAim()
    {
        Keeper.Hasten();
        (isAiming, AimInterrupted) = (true, false);
        Stand("ready");
        Figure.Motion.Play("aim");
        SoundManager.StopAllSoundsOf(this);
        SoundManager.PlayOwnedSound(this, "WisplingPulling", restart: true, position: Transform.Position);
    }

    public void PullAim(float aim, float pull)
    {
        (Figure.Motion.Aim, Figure.Pull) = (aim, pull);
        Bow.SetPull(1);
    }

    /// <summary>Without a shot.</summary>
    public void EndAim()
    {
        ResetAimState();
        Bow.ReleasePull();
    }

    public void Shoot()
    {
        (isAiming, wantsArrow) = (false, false);
        Keeper.Begin(new ShootAction(this));
    }

    /// <summary>He is back to standing.</summary>
    public void ResetAimState()
    {
        (isAiming, Figure.Pull) = (false, 0);
        Rest();
    }

    /// <summary>While an arrow flies at him he moves in fixed steps, so that both players' games see it hit the same place.</summary>
    public void SetPhysicsUpdate(bool on) => Figure.MovesInSteps = on;

    /// <param name="previous">The kind that was selected before.</param>
    public void ChangeArrow(ArrowheadType previous) => Keeper.Begin(new ChangeArrowAction(this, previous));

    public void TakeArrow()
    {
        SetShieldPose(false);
        SetPhysicsUpdate(false);
        wantsArrow = true;
        Keeper.Begin(new TakeArrowAction(this));
    }

    public void DropShield()
    {
        wantsArrow = true;
        Keeper.Begin(new DropShieldAction(this));
    }

    /// <summary>Gets ready to shoot, if he is alive; a shield that he holds up goes first.</summary>
    public void PrepareArrow()
    {
        if (Archer.IsDead) return;
        if (Shield is { IsRaised: true }) DropShield();
        else TakeArrow();
    }

    /// <summary>His turn is over and he hasn't shot.</summary>
    public void SkipTurn()
    {
        wantsArrow = false;
        Keeper.Interrupt();
        ArrowFactory.DestroyArrow();
        EndAim();
        Figure.Motion.Play("skip");
    }

    /// <summary>He holds his shield before him, or lets it hang.</summary>
    public void SetShieldPose(bool on)
    {
        holdsUpShield = on;
        Rest();
    }

    /// <summary>The pose that the moves from now on come back to. One that has ended would jump there: play another.</summary>
    internal void Stand(string name)
    {
        stance = name;
        Figure.Motion.Stand(name);
    }

    internal string RestingStance => holdsUpShield && Shield is { IsRaised: true } ? "guard" : ArrowFactory.CurrentArrow is null ? "stand" : "ready";

    /// <summary>Goes over to the pose that suits what he holds, unless he is busy.</summary>
    internal void Rest()
    {
        if (Archer.IsDead || isAiming || !Keeper.IsIdle || (stance == RestingStance && Figure.Motion.Move.Kind != "aim")) return;
        Stand(RestingStance);
        Figure.Motion.Play("idle");
    }

    internal void OnActionStarted()
    {
        if (isAiming) (isAiming, AimInterrupted) = (false, true);
        ActionStarted.Raise();
    }

    /// <summary>He has nothing to do: makes up for what came between him and his arrow.</summary>
    internal void OnActionsEnded()
    {
        var arrow = ArrowFactory.CurrentArrow;
        if (arrow is not null) wantsArrow = false;
        if (Archer.IsDead) return;
        if (hasWon) Cheer();
        else if (wantsArrow && Archer.HasArrows(Archer.CurrentArrowhead)) PrepareArrow();
        else if (arrow is not null && arrow.ArrowType != Archer.CurrentArrowhead && Archer.HasArrows(Archer.CurrentArrowhead)) ChangeArrow(arrow.ArrowType);
        else Rest();
    }

    protected override void OnCreated()
    {
        (Stuff, Figure, Keeper) = (Get<BodyStuff>()!, Get<ArcherFigure>()!, new(this));
    }

    protected override void OnFrame()
    {
        bool waits = Keeper.IsIdle && !isAiming && !Archer.IsDead && !holdsUpShield && !Figure.MovesInSteps;
        patience = waits ? patience - Time.Delta : MinIdleSeconds;
        if (patience > 0) return;
        patience = Rnd.Random(MinIdleSeconds, MaxIdleSeconds);
        Figure.Motion.Play("fidget", Rnd.Random(1, MoveBook.Game["fidget"].Count + 1));
    }

    protected override void OnLateFrame() => ShowThings();

    /// <summary>Whatever he did: the turn must not wait for it any more.</summary>
    protected override void OnDisabled()
    {
        Figure.Motion.Tempo = 1;                        // the routine that would have thawed him is gone
        Keeper.Interrupt();
    }

    private void Listen(ArcherMotion motion)
    {
        motion.MiddleReached += Keeper.OnMiddle;
        motion.Ended += Keeper.OnMoveEnded;
        motion.Replaced += Keeper.OnMoveEnded;
    }

    private void Cheer()
    {
        hasWon = true;
        if (!Archer.IsDead && Keeper.IsIdle) Figure.Motion.Play("win", HitAnimationVariants.NextCycled(HitKind.WinMove));
    }
}
