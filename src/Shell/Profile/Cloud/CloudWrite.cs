namespace Kelthorn.Profile;

/// <summary>What has become of a copy that was to be written.</summary>
public enum CloudWrite
{
    Done,
    Failed,

    /// <summary>Another machine has written meanwhile. Its copy stays.</summary>
    Overtaken,
}
