using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>
/// Shows the player's battle pass level, with a bar for the experience towards the next one. After the player has gained experience, call
/// <see cref="PlayToCurrent"/> to update the display.
/// </summary>
public sealed class BpExpProgressBar : UIScript
{
    private const string MoveSound = "MapProgress";

    private const float LevelUpAnimationDuration = 1;
    private const float TurnSeconds = 0.4f;

    /// <summary>Time that each level is shown while the level number counts up, in seconds.</summary>
    private const float CountInterval = 0.05f;

    /// <summary>Time between the end of the animation and its callback, in seconds.</summary>
    private const float CallbackDelay = 2;

    /// <summary>Duration of the fill animation when there is no experience to show, in seconds.</summary>
    private const float EmptyDuration = 0.01f;

    private readonly Parts parts;
    private Action? onCompleted;
    private BpSeasonProfile? season;
    private BpSeasonSettings? settings;
    private int shownLevel, shownExperience;
    private bool showsFinalReward;

    public BpExpProgressBar(Parts parts) => this.parts = parts;

    /// <summary>Element that flying experience icons move towards.</summary>
    public RectTransform FlightTarget => parts.Star;

    /// <summary>Experience that the player has gained but the bar doesn't show yet.</summary>
    private int ExpGainedSinceShown =>
        Enumerable.Range(shownLevel, Math.Max(0, season!.Level - shownLevel)).Sum(settings!.GetLevelExp) + season.Experience - shownExperience;

    /// <summary>Shows the player's progress in the current season, without an animation.</summary>
    /// <param name="showFinalRewardIcon">
    /// Whether the icon of the repeatable final reward replaces the level number once the player has reached the last regular level.
    /// </param>
    public void Init(bool showFinalRewardIcon)
    {
        StopAnimation();
        season = BattlePassManager.CurrentSeasonProfile;
        settings = BattlePassManager.CurrentSeasonSettings;
        showsFinalReward = showFinalRewardIcon;
        if (season is null || settings is null) return;

        if (parts.FinalReward is { } final) final.Sprite = Sprites.Get(settings.FinalReward.ToRewardData()!.Icon);
        Setup(season.Experience, season.Level);
    }

    /// <summary>Shows the given season level and the experience gained within that level, without an animation.</summary>
    public void Setup(int exp, int level)
    {
        (shownLevel, shownExperience) = (level, exp);
        ShowLevel(level);
        SetBarValue(exp, level);
    }

    /// <summary>Animates the bar from the displayed progress to the player's current progress. The delay is in seconds.</summary>
    public void PlayToCurrent(float delay)
    {
        StopAnimation();
        if (season is null || !Object.IsActive) return;
        PlayAnimWithDelay(shownLevel, shownExperience, ExpGainedSinceShown, delay);
    }

    /// <summary>Animates the bar from earlier progress to the player's current progress.</summary>
    /// <param name="level">Level at which the animation starts.</param>
    /// <param name="exp">Experience within that level at which the animation starts.</param>
    /// <param name="delay">Time before the animation starts, in seconds.</param>
    /// <param name="onComplete">Called two seconds after the animation has ended.</param>
    public void PlayFrom(int level, int exp, float delay, Action? onComplete = null)
    {
        StopAnimation();
        if (season is null) return;
        Setup(exp, level);
        onCompleted = onComplete;
        PlayToCurrent(delay);
    }

    public void PlayAnimWithDelay(int startLevel, float startExp, float expGained, float delay) =>
        RunDelayed(delay, () => StartRoutine(Fill(startLevel, startExp, expGained, LevelUpAnimationDuration)));

    protected override void OnDisabled() => SoundManager.StopOwnedSound(this, MoveSound);

    private void StopAnimation()
    {
        StopAllRoutines();
        SoundManager.StopOwnedSound(this, MoveSound);
    }

    /// <summary>
    /// Fills the bar until the gained experience is used up or the level is complete. After a level-up, counts up to the player's current
    /// level and fills the bar again from the start.
    /// </summary>
    private IEnumerator Fill(int level, float startExp, float gainedExp, float seconds)
    {
        shownLevel = level;
        int neededExp = settings!.GetLevelExp(level);
        float endExp = Math.Clamp(startExp + gainedExp, startExp, Math.Max(startExp, neededExp));
        bool isLevelUp = (int)endExp >= neededExp && season!.Level > level;
        bool passesSeveralLevels = startExp + gainedExp >= neededExp + settings.GetLevelExp(level + 1);
        if (isLevelUp && season!.Experience > 0) seconds /= 2;

        SoundManager.PlayOwnedSound(this, MoveSound, loop: true);
        for (float time = 0; time < seconds && endExp > startExp; time += Time.Delta)
        {
            SetBarValue(float.Lerp(startExp, endExp, time / seconds), level, passesSeveralLevels);
            yield return null;
        }
        SetBarValue(endExp, level);
        SoundManager.StopOwnedSound(this, MoveSound);

        if (isLevelUp)
        {
            int reached = season!.Level;
            yield return CountLevel(reached);
            SetBarValue(0, reached);
            yield return Fill(reached, 0, season.Experience, season.Experience > 0 ? seconds : EmptyDuration);
            yield break;
        }

        yield return Wait.Seconds(CallbackDelay);
        var callback = onCompleted;
        onCompleted = null;
        callback?.Invoke();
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
            yield return Wait.Seconds(CountInterval);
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

    /// <summary>Shows an amount of experience in the bar and its text.</summary>
    /// <param name="value">Experience within the level.</param>
    /// <param name="level">Season level.</param>
    /// <param name="passesSeveralLevels">
    /// Whether the animation passes several levels. The text then shows random numbers, because the real ones would change too fast to
    /// read.
    /// </param>
    private void SetBarValue(float value, int level, bool passesSeveralLevels = false)
    {
        int neededExp = settings!.GetLevelExp(level);
        shownExperience = (int)value;
        parts.Bar.SetFillAmount(value / neededExp);
        if (parts.Text is not { } text) return;

        int number = passesSeveralLevels ? Rnd.Random(1, neededExp) : shownExperience;
        text.Text = $"{NumberFormatHelper.Format(number)} / {NumberFormatHelper.Format(neededExp)}";
    }

    /// <summary>UI elements used by the progress bar.</summary>
    /// <param name="Star">Star that turns when the player reaches a level. Experience icons fly to it.</param>
    /// <param name="LevelBlock">Object with the level number. Hidden while the final reward's icon is visible.</param>
    /// <param name="Level">Label for the level number.</param>
    /// <param name="Bar">Bar that shows the progress towards the next level.</param>
    /// <param name="Text">Label for the current and the required experience, or null for none.</param>
    /// <param name="FinalReward">Icon of the repeatable final reward, or null for none.</param>
    public sealed record Parts(RectTransform Star, SceneObject LevelBlock, Label Level, UIProgressWidth Bar, Label? Text = null, Image? FinalReward = null);
}
