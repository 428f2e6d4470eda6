using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>
/// The player's level in the season and his experience on the way to the next one. What it shows may lag behind the profile, and catches up when it is told to.
/// </summary>
public sealed class BpExpProgressBar : UIScript
{
    private const float LevelUpAnimationDuration = 1, CountStep = 0.05f, SettleSeconds = 2, NoTime = 0.01f, TurnSeconds = 0.4f;
    private const string Moving = "MapProgress";

    private readonly Parts parts;
    private Action? completed;
    private BpSeasonProfile? season;
    private BpSeasonSettings? settings;
    private int shownLevel, shownExperience;
    private bool showsFinalReward;

    public BpExpProgressBar(Parts parts) => this.parts = parts;

    /// <summary>Where experience flies to.</summary>
    public RectTransform FlightEnd => parts.Star;

    private int ExpGainedSinceShown =>
        Enumerable.Range(shownLevel, Math.Max(0, season!.Level - shownLevel)).Sum(settings!.GetLevelExp) + season.Experience - shownExperience;

    /// <summary>Shows the season that runs as it is.</summary>
    /// <param name="showFinalRewardIcon">Once the map is passed, the reward that comes again and again takes the place of the level.</param>
    public void Init(bool showFinalRewardIcon)
    {
        StopAllRoutines();
        (season, settings, showsFinalReward) = (BattlePassManager.CurrentSeasonProfile, BattlePassManager.CurrentSeasonSettings, showFinalRewardIcon);
        if (season is null || settings is null) return;
        if (parts.FinalReward is { } final) final.Sprite = Sprites.Get(settings.FinalReward.ToRewardData()!.Icon);
        Setup(season.Experience, season.Level);
    }

    public void Setup(int exp, int level)
    {
        (shownLevel, shownExperience) = (level, exp);
        ShowLevel(level);
        SetBarValue(exp, level);
    }

    /// <summary>Goes from what it shows to what the player has.</summary>
    public void PlayToCurrent(float delay)
    {
        StopMoving();
        if (season is not null && Object.IsActive) PlayAnimWithDelay(shownLevel, shownExperience, ExpGainedSinceShown, delay);
    }

    /// <summary>Goes from what the player had before to what he has.</summary>
    public void PlayFrom(int level, int exp, float delay, Action? onComplete = null)
    {
        StopMoving();
        if (season is null) return;
        Setup(exp, level);
        completed = onComplete;
        PlayToCurrent(delay);
    }

    public void PlayAnimWithDelay(int startLevel, float startExp, float expGained, float delay) =>
        RunDelayed(delay, () => StartRoutine(Fill(startLevel, startExp, expGained, LevelUpAnimationDuration)));

    protected override void OnDisabled() => SoundManager.StopOwnedSound(this, Moving);

    private void StopMoving()
    {
        StopAllRoutines();
        SoundManager.StopOwnedSound(this, Moving);
    }

    /// <summary>To the end of the level first; however many levels there are, the rest of the way begins in the last one.</summary>
    private IEnumerator Fill(int level, float from, float gained, float seconds)
    {
        shownLevel = level;
        int need = settings!.GetLevelExp(level);
        float to = Math.Clamp(from + gained, from, Math.Max(from, need));
        bool isLevelUp = (int)to >= need && season!.Level > level, passesMore = from + gained >= settings.GetLevelExp(level + 1);
        if (isLevelUp && season!.Experience > 0) seconds /= 2;
        SoundManager.PlayOwnedSound(this, Moving, loop: true);
        for (float time = 0; time < seconds && to > from; time += Time.Delta)
        {
            SetBarValue(float.Lerp(from, to, time / seconds), level, passesMore);
            yield return null;
        }
        SetBarValue(to, level);
        SoundManager.StopOwnedSound(this, Moving);
        if (isLevelUp)
        {
            int reached = season!.Level;
            yield return CountLevel(reached);
            SetBarValue(0, reached);
            yield return Fill(reached, 0, season.Experience, season.Experience > 0 ? seconds : NoTime);
            yield break;
        }
        yield return Wait.Seconds(SettleSeconds);
        var then = completed;
        completed = null;
        then?.Invoke();
    }

    private IEnumerator CountLevel(int target)
    {
        if (shownLevel < target)
        {
            SoundManager.PlaySound("LevelDing");
            parts.Star.LocalAngle = 0;
            parts.Star.TurnTo(360, TurnSeconds, onEnd: () => parts.Star.LocalAngle = 0);
        }
        while (shownLevel < target)
        {
            ShowLevel(++shownLevel);
            yield return Wait.Seconds(CountStep);
        }
        ShowLevel(target);
    }

    private void ShowLevel(int level)
    {
        bool isPassed = level >= settings!.RewardMapSize;
        parts.Level.Text = NumberFormatHelper.Format(level);
        if (parts.FinalReward is not { } final) return;
        final.Object.SetActive(isPassed && showsFinalReward);
        parts.LevelBlock.SetActive(!final.Object.ActiveSelf);
    }

    /// <param name="passesMore">The number can't be read while it runs through several levels.</param>
    private void SetBarValue(float value, int level, bool passesMore = false)
    {
        int need = settings!.GetLevelExp(level);
        shownExperience = (int)value;
        parts.Bar.SetFillAmount(value / need);
        if (parts.Text is { } text) text.Text = $"{NumberFormatHelper.Format(passesMore ? Rnd.Random(1, need) : shownExperience)} / {NumberFormatHelper.Format(need)}";
    }

    /// <param name="Star">Turns when a level is reached.</param>
    /// <param name="LevelBlock">Gives way to the final reward.</param>
    /// <param name="Text">How much of how much.</param>
    public sealed record Parts(RectTransform Star, SceneObject LevelBlock, Label Level, UIProgressWidth Bar, Label? Text = null, Image? FinalReward = null);
}
