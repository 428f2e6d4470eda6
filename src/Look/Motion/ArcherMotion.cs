using System.Numerics;
using static System.MathF;

namespace Kelthorn.Look;

/// <summary>
/// Animates an archer's body: plays animation clips ("moves"), aims, and adds breathing and blinking. Each move raises either
/// <see cref="Ended"/> or <see cref="Replaced"/> exactly once, so code waiting for a move can't get stuck.
/// </summary>
public sealed class ArcherMotion
{
    /// <summary>Duration of the transition from ragdoll physics to an animated pose, in seconds.</summary>
    private const float RagdollFadeTime = .3f;

    /// <summary>
    /// Time after which the idle movement starts over, in seconds. The transition is smooth, because all its frequencies are multiples of
    /// 0.01 radians per second.
    /// </summary>
    private const float IdlePeriod = 100 * Tau;

    private readonly MoveBook book;
    private MoveParameters parameters;
    private Move move;

    /// <summary>Pose of the current move, without breathing and other idle movement.</summary>
    private Pose movePose;

    /// <summary>Rate of change of each value in <see cref="movePose"/>, per second.</summary>
    private Pose movePoseSpeed;

    /// <summary>Injured body region that the archer's hands touch, see <see cref="Pose.LTouch"/>.</summary>
    private BodyRegion soreRegion;

    /// <summary>Offsets of the ragdoll's joints from the pose that replaced it. They fade out after the transition.</summary>
    private Joints ragdollOffsets;

    /// <summary>How much of <see cref="ragdollOffsets"/> is still applied, from 1 down to 0.</summary>
    private float ragdollWeight;

    /// <summary>Aim and pull of the most recently calculated aiming pose.</summary>
    private (float Aim, float Pull) posedAim = (float.NaN, 0);

    /// <summary>Time since the current move started, in seconds.</summary>
    private float time;

    /// <summary>Time since the idle movement last started over, in seconds.</summary>
    private float clock;

    /// <summary>Strength of the idle movement. Approaches 0.25 during a move and 1 after it.</summary>
    private float idleStrength;

    /// <summary>Current vertical gaze angle, in degrees. Positive values look up.</summary>
    private float lookAngle;

    /// <summary>Current horizontal turn of the head, in degrees: 0 looks ahead, and -60 looks back.</summary>
    private float headTurn;

    private bool isMiddleReported;
    private bool isEndReported;

    public ArcherMotion(MoveBook book, string stance)
    {
        (this.book, move) = (book, book["idle"][0]);
        parameters.Stance = parameters.StartPose = movePose = book.GetStance(stance);
        Step(0);
    }

    /// <summary>Raised at the key moment of a move, such as when an arrow leaves the bow or a hand grabs something.</summary>
    public event Action<Move>? MiddleReached;

    /// <summary>
    /// Raised when a move has played to its end. A move with a length of 0 raises this immediately and then holds its pose.
    /// </summary>
    public event Action<Move>? Ended;

    /// <summary>Raised when another move interrupts the current one. The argument is the interrupted move.</summary>
    public event Action<Move>? Replaced;

    /// <summary>Direction of the arrow, from 0 (straight down) to 1 (straight up). 0.5 is straight ahead.</summary>
    public float Aim { get; set; } = .6f;

    /// <summary>How far the bowstring is drawn, from 0 (not at all) to 1 (full draw).</summary>
    public float Pull { get; set; }

    /// <summary>Wind relative to the archer, from -1 (headwind) to 1 (tailwind).</summary>
    public float Wind { get; set; }

    /// <summary>Playback speed of all movement: 1 is normal, and 0 freezes the archer.</summary>
    public float Tempo { get; set; } = 1;

    /// <summary>
    /// Point that the archer looks at, or null to look straight ahead. Measured from the ground below the archer, in hundredths of a head
    /// height. x points ahead.
    /// </summary>
    public Vector2? LookTarget { get; set; }

    /// <summary>The most recently started move. It may already have ended.</summary>
    public Move Move => move;

    /// <summary>Current joint positions.</summary>
    public Joints Joints { get; private set; }

    /// <summary>Joint positions of the current pose without breathing and other idle movement.</summary>
    public Joints StillJoints => Rig.Solve(movePose, soreRegion);

    /// <summary>Current pose, including breathing and other idle movement.</summary>
    public Pose Pose { get; private set; }

    /// <summary>Sets the stance that the archer returns to after a move.</summary>
    /// <param name="stance">Name of a pose in content/Look/moves.txt.</param>
    public void SetStance(string stance) => parameters.Stance = book.GetStance(stance);

    /// <summary>Starts a move from the current pose.</summary>
    /// <param name="kind">Name of a move in content/Look/moves.txt.</param>
    /// <param name="variant">Variant of the move, starting at 1.</param>
    /// <param name="force">Strength of the hit that causes the move. 1 is normal, and negative values are hits from behind.</param>
    public void Play(string kind, int variant = 1, float force = 1)
    {
        Move next = book[kind][variant - 1];
        while (!isEndReported)                              // repeats if an event handler has played another move
        {
            isEndReported = true;
            Replaced?.Invoke(move);
        }

        move = next;
        time = 0;
        isMiddleReported = false;
        isEndReported = false;
        if (Max(movePose.LTouch, movePose.RTouch) < .01f) soreRegion = move.LeadingRegion; // a hand on another wound would jump
        Move.ForgetTurns(ref movePose, parameters.Stance);
        parameters.StartPose = movePose;
        parameters.StartSpeed = movePoseSpeed;
        parameters.Force = force;
    }

    /// <summary>
    /// Resumes the animation from a ragdoll's joint positions. Offsets that a pose can't express fade out. Play a move next, such as
    /// "rise".
    /// </summary>
    /// <param name="ragdollJoints">Current joints of the ragdoll.</param>
    public void TakeOver(Joints ragdollJoints)
    {
        movePose = Rig.ReadPose(ragdollJoints, parameters.Stance);
        movePoseSpeed = default;
        ragdollOffsets = ragdollJoints;
        ragdollWeight = 1;
        Joints poseJoints = Rig.Solve(movePose);
        for (int i = 0; i < poseJoints.Points.Length; i++)
            ragdollOffsets.Points[i] -= poseJoints.Points[i];
    }

    /// <summary>Advances the animation. Call this once per frame.</summary>
    /// <param name="dt">Elapsed time, in seconds.</param>
    public void Step(float dt)
    {
        time += dt * Tempo;
        clock = (clock + dt * Tempo) % IdlePeriod;
        if (posedAim != (Aim, Pull)) parameters.AimPose = Aiming.GetPose(Aim, Pull);
        posedAim = (Aim, Pull);

        move.Sample(time, parameters, out movePose, out movePoseSpeed);
        Pose = AddIdleMovement(movePose, dt);

        Joints joints = Rig.Solve(Pose, soreRegion);
        ragdollWeight = Max(0, ragdollWeight - dt / RagdollFadeTime);
        for (int i = 0; ragdollWeight > 0 && i < joints.Points.Length; i++)
            joints.Points[i] += ragdollOffsets.Points[i] * ragdollWeight * ragdollWeight;
        Joints = joints;

        RaiseEvents();
    }

    /// <summary>
    /// Raises the events that are due. A handler may play another move, so the end is reported only if the move is still the same.
    /// </summary>
    private void RaiseEvents()
    {
        Move reported = move;
        if (!isMiddleReported && time >= move.Middle)
        {
            isMiddleReported = true;
            MiddleReached?.Invoke(reported);
        }
        if (!isEndReported && move == reported && time >= move.Length)
        {
            isEndReported = true;
            Ended?.Invoke(reported);
        }
    }

    /// <summary>
    /// Adds idle movement to a pose, such as breathing, swaying, leaning into the wind, glancing and blinking. Most of it is weaker during
    /// a move.
    /// </summary>
    private Pose AddIdleMovement(Pose p, float dt)
    {
        idleStrength += ((time > move.Length ? 1 : .25f) - idleStrength) * (1 - Exp(-8 * dt));
        float alive = Math.Clamp(1 + p.Lids, 0, 1);
        float unsteadiness = 1 - .8f * Math.Clamp(p.Pull, 0, 1); // an archer at full draw holds their breath
        float life = idleStrength * alive * unsteadiness;
        float chest = p.Lean + p.Bend;
        float breath = Sin(clock * 2.1f) * life;
        float sway = (Sin(clock * .7f) + .5f * Sin(clock * 1.13f + 1)) * life;
        p.X += sway * 3.5f;
        p.Y += breath * .8f - life;
        p.Lean += sway * .7f - Wind * alive * unsteadiness * (7 + .8f * Sin(clock * 7) + Sin(clock * 3.1f)) + p.Shiver * 1.6f * Sin(clock * 71);
        p.Bend += breath * 1.3f + p.Shiver * 2.5f * Sin(clock * 83);
        p.LArm += p.String * (p.Lean + p.Bend - chest) + p.Shiver * 5 * Sin(clock * 77); // keeps the arrow's direction
        p.RArm -= (breath + sway) * 2 - p.Shiver * 5 * Sin(clock * 91);

        Vector2 d = LookTarget is { } target ? target - Joints.Head : Vector2.UnitX;
        float up = Math.Clamp(Rig.Angle(new(Abs(d.X), d.Y)), -35, 50);
        float followFraction = 1 - Exp(-9 * dt);
        lookAngle += (up - lookAngle) * followFraction;
        headTurn += ((d.X < 0 ? -60 : 0) - headTurn) * followFraction;
        p.Nod -= lookAngle * .55f * (1 + headTurn / 30) * life; // when the archer looks back, the head tilts the other way
        p.Face += headTurn * life;

        if (p.Lids > 0)                                     // dead archers don't blink
            p.Lids *= Math.Clamp(Abs(clock % 3.7f - .07f) / .07f, 0, 1);
        return p;
    }
}
