namespace Kelthorn.Look;

/// <summary>
/// A keyframe of a move: new targets for some numbers of the pose, with a start time and an easing. Also stores the numbers of a named
/// pose.
/// </summary>
internal sealed class Beat
{
    /// <summary>Time from the start of the move, in seconds.</summary>
    public float Start;

    /// <summary>Height of a jump that lasts until the next beat, in hundredths of a head height. 0 if there is no jump.</summary>
    public float JumpHeight;

    /// <summary>Number of times that the beat is played. Every second time, it swings to the opposite side.</summary>
    public int SwingCount = 1;

    /// <summary>Time between two swings, in seconds.</summary>
    public float SwingInterval;

    public PoseEase Ease = PoseEase.Default;

    /// <summary>
    /// Pose that supplies the targets missing from <see cref="Targets"/>: "stand", "aim", or "hold" for the pose at the start of the move.
    /// If null, those numbers keep their previous targets.
    /// </summary>
    public string? BasePose;

    /// <summary>Target for each number of the pose, or NaN if this beat doesn't set one.</summary>
    public readonly float[] Targets = [.. Pose.Names.Select(_ => float.NaN)];

    /// <summary>Scales the distance from the stance to each target. 1 reaches the target exactly.</summary>
    public readonly float[] Factors = new float[Pose.Names.Length];

    public void Set(int i, float value, float factor = 1) => (Targets[i], Factors[i]) = (value, factor);
}
