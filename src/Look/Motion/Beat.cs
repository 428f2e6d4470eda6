namespace Kelthorn.Look;

/// <summary>
/// A keyframe of a move: new targets for some pose values, with a start time and an easing. Also used to store named poses.
/// </summary>
internal sealed class Beat
{
    /// <summary>Start time, in seconds since the start of the move.</summary>
    public float Start;

    /// <summary>Height of a jump that lasts until the next keyframe, in hundredths of a head height. 0 if there is no jump.</summary>
    public float JumpHeight;

    /// <summary>Number of times this keyframe is played. Every other time, the movement goes equally far to the opposite side.</summary>
    public int SwingCount = 1;

    /// <summary>Time from one swing to the next, in seconds.</summary>
    public float SwingInterval;

    public PoseEase Ease = PoseEase.Default;

    /// <summary>
    /// Pose that supplies the targets missing from <see cref="Targets"/>: "stand", "aim", or "hold" for the pose at the start of the move.
    /// If null, the missing values keep their previous targets.
    /// </summary>
    public string? BasePose;

    /// <summary>Target of each pose value, or NaN for values that this keyframe doesn't set.</summary>
    public readonly float[] Targets = [.. Pose.Names.Select(_ => float.NaN)];

    /// <summary>Scale factors for the distance from the archer's stance to each target. 1 reaches the target exactly.</summary>
    public readonly float[] Factors = new float[Pose.Names.Length];

    public void Set(int i, float value, float factor = 1) => (Targets[i], Factors[i]) = (value, factor);
}
