using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// An archer's visible body. Plays the archer's actions one at a time (see <see cref="ActionKeeper"/>), reacts to hits, and manages
/// clothes, bow and shield.
/// </summary>
public sealed partial class ArcherBody : Script
{
    /// <summary>Minimum and maximum time that an archer stands still before fidgeting, in seconds.</summary>
    private const float MinIdleSeconds = 5, MaxIdleSeconds = 12;

    private float secondsUntilFidget = MinIdleSeconds;
    private string stance = "stand";
    private bool isAiming, holdsUpShield, wantsArrow, hasWon;

    public Archer Archer { get; private set; } = null!;

    public ArcherControllerKind ControllerKind { get; private set; }

    public BodyStuff Stuff { get; private set; } = null!;

    public ArcherFigure Figure { get; private set; } = null!;

    public ActionKeeper Keeper { get; private set; } = null!;

    public ArrowFactory ArrowFactory { get; private set; } = null!;

    public ArcherBow Bow => Archer.Bow;

    /// <summary>Whether the archer is alive and not busy with an action.</summary>
    public bool IsReady => Keeper.IsIdle && !Archer.IsDead;

    public Vector2 Position => Transform.Position.XY();

    /// <summary>1 if the archer faces right, -1 if they face left.</summary>
    public float Facing => Archer.Side == Side.Left ? 1 : -1;

    /// <summary>Whether the archer was interrupted while aiming, for example by a hit.</summary>
    public bool AimInterrupted { get; private set; }

    /// <summary>World position of the arrow in the archer's hand or on the bow.</summary>
    public Vector3 ArrowPosition => Stuff.HandArrowPlace.Position;

    internal bool IsDummyBattle => RoundController.I.IsDummyBattle;

    internal bool IsTrainingBattle => RoundController.I.GameMode == GameMode.Training;

    internal CameraBehavior? Camera => RoundCamera.Exists ? RoundCamera.I.Behavior : null;

    /// <summary>Initialises the body. Called once, after the archer has been placed in the level.</summary>
    public void Construct(Archer archer, ArcherControllerKind kind)
    {
        (Archer, ControllerKind) = (archer, kind);
        ArrowFactory = new(archer);

        string initialStance = archer.ShieldSize == ShieldSize.None ? "stand" : "guard";
        Figure.SetWispling(new Wispling(archer.Team, stance: initialStance, face: (int)Facing) { IsTrainingDummy = Figure.IsDoll });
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
        Keeper.FinishTakingArrow();
        isAiming = true;
        AimInterrupted = false;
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

    /// <summary>Stops aiming without shooting.</summary>
    public void EndAim()
    {
        ResetAimState();
        Bow.ReleasePull();
    }

    public void Shoot()
    {
        isAiming = false;
        wantsArrow = false;
        Figure.Wispling.BowOnBack = 0;                      // an opponent's shot can arrive before the bow has reached the hand
        Keeper.Begin(new ShootAction(this));
    }

    /// <summary>Relaxes the bow and returns the archer to their resting pose.</summary>
    public void ResetAimState()
    {
        isAiming = false;
        Figure.Pull = 0;
        Rest();
    }

    /// <summary>
    /// Sets whether the archer's pose is updated in every fixed step as well as every frame. Needed while an arrow is flying towards the
    /// archer, so that it hits the same spot on both clients.
    /// </summary>
    public void SetPhysicsUpdate(bool on) => Figure.MovesInFixedSteps = on;

    /// <summary>Replaces the arrow on the bow with one of the selected type.</summary>
    /// <param name="previous">The previously selected arrow type.</param>
    public void ChangeArrow(ArrowheadType previous) => Keeper.Begin(new ChangeArrowAction(this, previous));

    public void TakeArrow()
    {
        SetShieldPose(false);
        SetPhysicsUpdate(false);
        wantsArrow = true;
        Keeper.Begin(new TakeArrowAction(this));
    }

    /// <summary>Throws the shield away, then takes an arrow.</summary>
    public void DropShield()
    {
        wantsArrow = true;
        Keeper.Begin(new DropShieldAction(this));
    }

    /// <summary>Takes an arrow if the archer is alive. A raised shield is thrown away first.</summary>
    public void PrepareArrow()
    {
        if (Archer.IsDead) return;
        if (Shield is { IsRaised: true }) DropShield();
        else TakeArrow();
    }

    /// <summary>Puts the arrow away because the archer ran out of time.</summary>
    public void SkipTurn()
    {
        wantsArrow = false;
        Keeper.Interrupt();
        ArrowFactory.DestroyArrow();
        EndAim();
        AimInterrupted = false;
        Figure.Motion.Play("skip");
    }

    /// <summary>Makes the archer hold up their shield, or lower it.</summary>
    public void SetShieldPose(bool on)
    {
        holdsUpShield = on;
        Rest();
    }

    /// <summary>
    /// Sets the pose that the archer returns to after an animation. Always play an animation afterwards, or the archer may snap to the new
    /// pose.
    /// </summary>
    internal void Stand(string name)
    {
        stance = name;
        Figure.Motion.SetStance(name);
    }

    /// <summary>The archer's idle pose: "guard" behind a raised shield, "ready" with an arrow, otherwise "stand".</summary>
    internal string RestingStance
    {
        get
        {
            if (holdsUpShield && Shield is { IsRaised: true }) return "guard";
            return ArrowFactory.CurrentArrow is null ? "stand" : "ready";
        }
    }

    /// <summary>Blends to <see cref="RestingStance"/>, unless the archer is busy or already in that pose.</summary>
    internal void Rest()
    {
        if (Archer.IsDead || isAiming || !Keeper.IsIdle) return;
        bool isResting = stance == RestingStance && Figure.Motion.Move.Kind != "aim";
        if (isResting) return;
        Stand(RestingStance);
        Figure.Motion.Play("idle");
    }

    internal void OnActionStarted()
    {
        if (isAiming)
        {
            isAiming = false;
            AimInterrupted = true;
        }
        ActionStarted.Raise();
    }

    /// <summary>
    /// Called when the archer has finished all actions. Takes or changes the arrow if an interruption prevented that earlier.
    /// </summary>
    internal void OnActionsEnded()
    {
        var arrow = ArrowFactory.CurrentArrow;
        if (arrow is not null) wantsArrow = false;
        if (Archer.IsDead) return;

        bool hasArrows = Archer.HasArrows(Archer.CurrentArrowhead);
        if (hasWon) Cheer();
        else if (wantsArrow && hasArrows) PrepareArrow();
        else if (hasArrows && arrow is not null && arrow.ArrowType != Archer.CurrentArrowhead)
            ChangeArrow(arrow.ArrowType);
        else Rest();
    }

    protected override void OnCreated()
    {
        Stuff = Get<BodyStuff>()!;
        Figure = Get<ArcherFigure>()!;
        Keeper = new(this);
    }

    protected override void OnFrame()
    {
        bool isIdle = Keeper.IsIdle && !isAiming && !Archer.IsDead && !holdsUpShield && !Figure.MovesInFixedSteps;
        secondsUntilFidget = isIdle ? secondsUntilFidget - Time.Delta : MinIdleSeconds;
        if (secondsUntilFidget > 0) return;
        secondsUntilFidget = Rnd.Random(MinIdleSeconds, MaxIdleSeconds);
        Figure.Motion.Play("fidget", Rnd.Random(1, MoveBook.Game["fidget"].Count + 1));
    }

    protected override void OnLateFrame() => ShowHeldItems();

    /// <summary>Interrupts the current action, so the turn doesn't keep waiting for it.</summary>
    protected override void OnDisabled()
    {
        // The coroutine that would thaw a frozen archer has already been stopped.
        Figure.Motion.Tempo = 1;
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
        if (!Archer.IsDead && Keeper.IsIdle)
            Figure.Motion.Play("win", HitAnimationVariants.NextCycled(HitKind.WinMove));
    }
}
