using static System.MathF;

namespace Kelthorn.Look;

/// <summary>An animation clip for archers. Its poses depend only on the elapsed time, not on the frame rate.</summary>
public sealed class Move
{
    /// <summary>Delay before a movement spreads from one body region to the next, in seconds.</summary>
    private const float RegionDelay = .028f;

    /// <summary>Duration of a single footstep, in seconds.</summary>
    private const float StepTime = .2f;

    /// <summary>Body region of each pose value, as a number from <see cref="BodyRegion"/>.</summary>
    private static readonly float[] Regions = [.. Pose.Names.Select(n => n switch
    {
        "X" or "Y" or "Lean" or "Roll" or "Turn" => 1f,
        "Bend" => 2,
        "Nod" or "Face" or "Lids" or "Brow" => 4,
        _ => n.EndsWith("Foot") || n.EndsWith("Lift") || n.EndsWith("Toe") ? 0 : 3,
    })];

    /// <summary>Whether each pose value changes immediately, without the delay of its body region.</summary>
    private static readonly bool[] Immediate = Mark("String", "Pull");

    /// <summary>Whether each pose value is an angle that can make full turns.</summary>
    private static readonly bool[] Spinning = Mark("Lean", "Roll", "Turn", "LArm", "LWrist", "RArm", "RWrist");

    /// <summary>Whether each pose value scales with the force of a hit. This affects only the first keyframe.</summary>
    private static readonly bool[] ForceScaled = Mark("X", "Lean", "Bend", "Nod");

    private static readonly int LFoot = Pose.IndexOf("LFoot");
    private static readonly int RFoot = Pose.IndexOf("RFoot");

    private readonly Beat[] beats;

    internal Move(string kind, float length, float middle, BodyRegion lead, Beat[] beats) =>
        (Kind, Length, Middle, LeadingRegion, this.beats) = (kind, length, middle, lead, beats);

    public string Kind { get; }

    /// <summary>
    /// Duration in seconds, after which <see cref="ArcherMotion.Ended"/> is raised. 0 if the final pose is held until the next move.
    /// </summary>
    public float Length { get; }

    /// <summary>Time from the start of the move at which <see cref="ArcherMotion.MiddleReached"/> is raised, in seconds.</summary>
    public float Middle { get; }

    /// <summary>The body region that moves first.</summary>
    public BodyRegion LeadingRegion { get; }

    /// <summary>Returns one flag per pose value, which is true if the value's name is in <paramref name="names"/>.</summary>
    private static bool[] Mark(params string[] names) => [.. Pose.Names.Select(names.Contains)];

    /// <summary>
    /// Subtracts completed turns from a pose's angles, which doesn't change how it looks. Otherwise, the next move would undo the turns.
    /// </summary>
    /// <param name="pose">The pose to change.</param>
    /// <param name="stance">The archer's stance, from which the turns are counted.</param>
    internal static void ForgetTurns(ref Pose pose, Pose stance)
    {
        for (int i = 0; i < Spinning.Length; i++)
        {
            float turns = Spinning[i] ? (pose.All[i] - stance.All[i]) / 360 : 0;
            // Three quarters count as a full turn. A hand at the quiver has made less, and returns the way it came.
            pose.All[i] -= 360 * Truncate(turns + CopySign(.25f, turns));
        }
    }

    /// <summary>Calculates the pose at the given time, and how fast it is changing.</summary>
    /// <param name="time">Time since the start of the move, in seconds.</param>
    /// <param name="s">Poses and hit force that the move is played with.</param>
    /// <param name="pose">The calculated pose.</param>
    /// <param name="speed">Rate of change of each pose value, per second.</param>
    internal void Sample(float time, MoveParameters s, out Pose pose, out Pose speed)
    {
        (pose, speed) = (s.StartPose, s.StartSpeed);
        for (int i = 0; i < Regions.Length; i++)
            if (i != LFoot && i != RFoot)
                AdvanceNumber(i, time, ref s, ref pose.All[i], ref speed.All[i]);

        float jumpHeight = GetJumpHeight(time);
        pose.Y += jumpHeight;
        pose.LLift = Max(pose.LLift, 0) + jumpHeight + StepFoot(LFoot, time, ref s, ref pose.LFoot);
        pose.RLift = Max(pose.RLift, 0) + jumpHeight + StepFoot(RFoot, time, ref s, ref pose.RFoot);
    }

    /// <summary>Advances a pose value from the start of the move to the given time, towards the target of each keyframe in turn.</summary>
    /// <param name="i">Index of the pose value.</param>
    /// <param name="time">Time since the start of the move, in seconds.</param>
    /// <param name="s">Poses and hit force that the move is played with.</param>
    /// <param name="x">The pose value at the start of the move. Receives the new value.</param>
    /// <param name="v">Rate of change at the start of the move, per second. Receives the new rate.</param>
    private void AdvanceNumber(int i, float time, ref MoveParameters s, ref float x, ref float v)
    {
        float delay = Immediate[i] ? 0 : Abs(Regions[i] - (int)LeadingRegion) * RegionDelay;
        float reachedTime = 0;
        float target = x;
        var ease = PoseEase.Default;
        foreach (var beat in beats)
        {
            if (beat.Start + delay >= time)
                break;

            float nextTarget = GetTarget(beat, i, ref s);
            if (float.IsNaN(nextTarget))
                continue;
            if (Spinning[i] && float.IsNaN(beat.Targets[i]))
                nextTarget += 360 * Round((target - nextTarget) / 360); // completed turns don't unwind

            ease.Advance(ref x, ref v, target, beat.Start + delay - reachedTime);
            reachedTime = beat.Start + delay;
            target = nextTarget;
            ease = beat.Ease;
            v += ease.PushSpeed * (target - x);
        }

        ease.Advance(ref x, ref v, target, time - reachedTime);
    }

    /// <summary>
    /// Moves a foot to its position at the given time, and returns its height above the ground. Feet are lifted rather than slid.
    /// </summary>
    private float StepFoot(int i, float time, ref MoveParameters s, ref float x)
    {
        float lift = 0;
        foreach (var beat in beats)
        {
            float target = GetTarget(beat, i, ref s);
            float u = Math.Clamp((time - beat.Start) / StepTime, 0, 1);
            if (beat.Start >= time)
                break;
            if (float.IsNaN(target))
                continue;
            lift = Max(lift, Min(Abs(target - x) * .4f, 16) * 4 * u * (1 - u));
            x += (target - x) * Engine.Ease.Smooth(u);
        }
        return lift;
    }

    /// <summary>
    /// Returns the height of a jump at the given time, or 0 if there is none. A jump starts at one keyframe and lands at the next.
    /// </summary>
    private float GetJumpHeight(float time)
    {
        int i = Array.FindLastIndex(beats, b => b.Start < time);
        if (i < 0 || i == beats.Length - 1)
            return 0;
        float u = (time - beats[i].Start) / (beats[i + 1].Start - beats[i].Start);
        return beats[i].JumpHeight * 4 * u * (1 - u);
    }

    /// <summary>Returns a keyframe's target for a pose value, or NaN if it doesn't set one.</summary>
    private float GetTarget(Beat beat, int i, ref MoveParameters s)
    {
        float stand = s.Stance.All[i];
        float force = ForceScaled[i] && beat == beats[0] ? s.Force : 1;
        if (!float.IsNaN(beat.Targets[i]))
            return stand + (beat.Targets[i] - stand) * beat.Factors[i] * force;
        return beat.BasePose switch { "stand" => stand, "aim" => s.AimPose.All[i], "hold" => s.StartPose.All[i], _ => float.NaN };
    }
}
