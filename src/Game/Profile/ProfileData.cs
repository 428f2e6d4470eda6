using Kelthorn.Services;

namespace Kelthorn.Profile;

/// <summary>The player's record; so far only what start-up and the first page need of it.</summary>
public sealed class ProfileData
{
    public int TargetFPS = 60;
    public int PlayerLevel = 1;
    public int CurrentTutorStep;
    public bool IsTutorCompleted;
    public LangType Lang = Localization.GetLanguageByRegion();
    public int[]? HintStack;
    public float ExtraTime;
    public TimeProfile TimeProfile = new();
}
