namespace Kelthorn.Profile;

/// <summary>Owns the one current profile.</summary>
public static class ProfileManager
{
    public static ProfileData Profile { get; private set; } = new();

    public static void SetTutorialStep(int step) => Profile.CurrentTutorStep = step;

    public static void PushHint(int hint, int[] previous) => Profile.HintStack = [.. previous, hint];
}
