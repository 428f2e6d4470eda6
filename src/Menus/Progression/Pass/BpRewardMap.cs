using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Progression;

/// <summary>
/// Scrolling map of a battle pass season's rewards: first the premium pass bonuses, then the rewards of each level, and finally a
/// repeatable reward. Two fixed cards on the left say which players get the upper and the lower rewards. During the season, a counter below
/// them shows the player's tokens.
/// </summary>
internal sealed class BpRewardMap : UIScript
{
    private const float AnimDelayAfterRewardUnlock = 1, AnimDelayAfterLevelUp = 2, ScrollSeconds = 0.5f;

    /// <summary>Height of the progress bar above the centre of the page, in canvas units.</summary>
    private const float RoadOffsetY = 38;

    private const float SideCardWidth = 276;
    private const float SideCardHiddenWidth = 30;
    private const float ViewLeft = 246;
    private const float FirstCardX = 22;
    private const float FinalGap = 84;
    private const float FinalScale = 1.2f;
    private const float CaptionWidth = 300;
    private const float CaptionHeight = 84;
    private const float EndMargin = 60;

    /// <summary>Distance from the bottom of the page to the token counter, in canvas units.</summary>
    private const float TokensBottom = 24;

    /// <summary>Number of levels whose reward cards are prepared per frame.</summary>
    private const int LevelsPreparedPerFrame = 2;

    private readonly BpSeasonProfile season;
    private readonly BpSeasonSettings settings;
    private readonly bool isPreviousSeason;
    private readonly Parts parts;
    private readonly UITooltipSpot infoTip;
    private Routine? refreshRoutine;
    private Tween? scrollTween;

    private BpRewardMap(BpSeasonProfile season, BpSeasonSettings settings, bool isPreviousSeason, Parts parts, UITooltipSpot infoTip)
    {
        (this.season, this.settings, this.isPreviousSeason, this.parts, this.infoTip) = (season, settings, isPreviousSeason, parts, infoTip);
        foreach (var card in Cards)
        {
            card.TooltipRequested += ShowInfo;
            card.LockedRewardClicked += ShowLocked;
        }
        parts.Scroll.ValueChanged += _ =>
        {
            if (parts.Scroll.IsDragged) scrollTween?.Stop();
            HideCovered();
        };
    }

    /// <summary>Button that switches to another season.</summary>
    public Button ChangeSeason => parts.ChangeSeason;

    private int Bonuses => settings.BonusPremiumRewards.Count;

    private IEnumerable<BpRewardItemPanel> Cards => parts.Bonuses.Concat(parts.Levels)
        .SelectMany(static step => new[] { step.Basic, step.Premium })
        .OfType<BpRewardItemPanel>()
        .Append(parts.Final);

    /// <summary>Creates the reward map of a season.</summary>
    /// <param name="make">Factory for graphics in the season's style.</param>
    /// <param name="parent">Parent of the map.</param>
    /// <param name="season">The player's progress in the season.</param>
    /// <param name="settings">The season's levels and rewards.</param>
    /// <param name="isPreviousSeason">Whether the season is over.</param>
    /// <param name="changeKey">Localization key of the label on the button that switches to another season.</param>
    public static BpRewardMap Build(
        PageMaker make, RectTransform parent, BpSeasonProfile season, BpSeasonSettings settings, bool isPreviousSeason, string changeKey)
    {
        var map = new SceneObject("Map", parent).Rect.Stretch();
        make.Paper.Paint(map, "Night", static (p, s) => Daybreak.Night(p, s.X, s.Y), "night", overhang: 0).Rect.Stretch();
        var view = new SceneObject("Road", map).Rect.Stretch(left: ViewLeft);
        view.Object.Add<HitArea>();

        var content = new SceneObject("Content", view).Rect;
        content.Pivot = new(0, 1);
        content.AnchorMin = default;
        content.AnchorMax = new(0, 1);
        var scroll = view.Object.Add(new ScrollView { Content = content, Vertical = false });

        int bonuses = settings.BonusPremiumRewards.Count;
        float finalX = GetLevelX(settings.FinalLevelNum, bonuses) + FinalGap;
        content.SizeDelta = new(finalX + CaptionWidth / 2 + EndMargin, 0);
        var bar = BpProgressBar.Build(make, content, RoadOffsetY, GetLevelX(1, bonuses), finalX - BpRewardItemVisual.Width * FinalScale / 2);
        if (bonuses > 0) BuildBonusNote(make, content, bonuses);

        var bonusSteps = settings.BonusPremiumRewards.Select((reward, i) => BuildBonus(i - bonuses, reward)).ToArray();
        var levelSteps = settings.RewardMap.Select((reward, i) => BuildLevel(i + 1, reward)).ToArray();
        var final = BuildFinal(make, Place("Final", finalX), season, settings);
        var activate = BuildSideCards(make, map);
        if (!isPreviousSeason) BuildTokens(make, map);

        var change = make.Button(map, changeKey, size: 23);
        var changeText = change.Object.GetInChildren<Label>(includeInactive: true)!;
        changeText.Wraps = changeText.HasEvenLines = true;
        PlaceAt(change.Rect, 18, -36, 200, Style.MinTouchSize);
        var infoTip = map.Object.Add(new UITooltipSpot { Content = TooltipContents.Reward("lbl_battlepass_popup_skin_and_arrow_lvl_locked_bp_locked") });
        return map.Object.Add(new BpRewardMap(season, settings, isPreviousSeason, new(scroll, bar, bonusSteps, levelSteps, final, activate, change), infoTip));

        BpProgressStep BuildBonus(int level, RewardDataSerialized reward) =>
            BpProgressStep.BuildBonus(make, Place($"{level}", GetLevelX(level, bonuses)), reward.ToRewardData()!, level, season);

        BpProgressStep BuildLevel(int level, BpRewardData reward) => BpProgressStep.Build(
            make, Place($"{level}", GetLevelX(level, bonuses)), reward.BasicReward.ToRewardData()!, reward.PremiumReward.ToRewardData()!, level, season);

        RectTransform Place(string name, float x)
        {
            var place = new SceneObject(name, content).Rect;
            place.Anchor(0, 0.5f).AnchoredPosition = new(x, RoadOffsetY);
            place.SizeDelta = default;
            return place;
        }
    }

    /// <summary>
    /// Returns the first level with a claimable reward, or the player's level if there is none. Bonuses have negative levels.
    /// </summary>
    public int GetFocusLevel()
    {
        for (int i = 0; i < parts.Bonuses.Count; i++)
            if (parts.Bonuses[i].HasReward) return i - Bonuses;
        for (int i = 0; i < Math.Min(season.Level, parts.Levels.Count); i++)
            if (parts.Levels[i].HasReward) return i + 1;
        return season.Level;
    }

    /// <summary>Scrolls a level to the centre of the view, or as close as the ends of the map allow.</summary>
    public void ScrollToLevel(int level, bool animate)
    {
        var content = parts.Scroll.Content;
        float viewWidth = parts.Scroll.Viewport.Width;
        float centred = GetLevelX(Math.Min(level, settings.FinalLevelNum), Bonuses) - viewWidth / 2;

        // Scroll by whole levels. Otherwise, the fixed cards on the left could cover half a reward.
        float to = MathF.Round(centred / BpProgressStep.Width) * BpProgressStep.Width;
        float x = -Math.Clamp(to, 0, Math.Max(0, content.Width - viewWidth));
        parts.Scroll.StopMovement();
        scrollTween?.Stop();
        if (animate) scrollTween = content.MoveTo(new Vector2(x, content.AnchoredPosition.Y), ScrollSeconds);
        else content.AnchoredPosition = new(x, content.AnchoredPosition.Y);
    }

    public void ScrollToBarLevel() => ScrollToLevel(parts.Bar.ShownLevel, animate: false);

    public void Refresh(bool animate)
    {
        UpdateProgress(animate);
        parts.Activate.Refresh(season, isPreviousSeason);
        UpdateStepStates(animate);
    }

    /// <summary>
    /// Plays the animations that reveal the rewards unlocked by a newly bought pass, and then the levels gained with the premium pass.
    /// </summary>
    public IEnumerator PlayPurchaseReveal(bool isPremium, BpHeaderPanel header)
    {
        refreshRoutine?.Stop();
        parts.Activate.Refresh(season, isPreviousSeason);
        SoundManager.PlaySound("BpRewardUnlock");
        UpdateStepStates(animate: true);
        yield return Wait.Seconds(AnimDelayAfterRewardUnlock);
        if (isPremium)
        {
            header.ReplayExpAnimation();
            UpdateProgress(animate: true);
            UpdateStepStates(animate: true);
            yield return Wait.Seconds(AnimDelayAfterLevelUp);
        }
        ScrollToLevel(GetFocusLevel(), animate: true);
        yield return null;
    }

    /// <summary>
    /// Returns the button at which keyboard navigation starts: the first claimable reward, or else the reward of the player's level.
    /// </summary>
    public Selectable GetFirstSelected()
    {
        var ready = Cards.FirstOrDefault(static card => card.GetState() == BpRewardState.Achieved);
        if (ready is not null) return ready.Button;
        return parts.Levels[Math.Clamp(season.Level, 1, parts.Levels.Count) - 1].Basic!.Button;
    }

    protected override void OnEnabled()
    {
        BattlePassProfile.ProgressDataUpdated += OnProgressDataUpdated;
        Refresh(animate: false);
        ScrollToLevel(GetFocusLevel(), animate: false);
        StartRoutine(PrepareCards());
    }

    protected override void OnDisabled()
    {
        BattlePassProfile.ProgressDataUpdated -= OnProgressDataUpdated;
        refreshRoutine = null;
    }

    /// <summary>
    /// Returns the position of a level, in canvas units from the left edge of the content. The bonuses before level 1 have negative levels,
    /// up to -1.
    /// </summary>
    private static float GetLevelX(int level, int bonuses)
    {
        int index = bonuses + (level > 0 ? level - 1 : level);
        return FirstCardX + BpRewardItemVisual.Width / 2 + index * BpProgressStep.Width;
    }

    /// <summary>
    /// Places an element by its top left corner: x is the distance from the left edge of its parent, and y the distance below the centre of
    /// the progress bar.
    /// </summary>
    private static void PlaceAt(RectTransform rect, float x, float y, float width, float height)
    {
        rect.Pivot = new(0, 1);
        rect.Anchor(0, 0.5f).AnchoredPosition = new(x, RoadOffsetY - y);
        rect.SizeDelta = new(width, height);
    }

    /// <summary>
    /// Creates the repeatable final reward. It is larger than the others, with a note below that says how much experience it requires.
    /// </summary>
    private static BpFinalRewardItemPanel BuildFinal(PageMaker make, RectTransform place, BpSeasonProfile season, BpSeasonSettings settings)
    {
        var card = new SceneObject("Card", place).Rect;
        card.SizeDelta = new(BpRewardItemVisual.Width, BpRewardItemVisual.Height);
        card.LocalScale = new(new Vector2(FinalScale), 1);
        var note = make.Paper.Paint(
            place, "Note",
            static (p, s) => p.Fill(p.World.Tone(7), Shape.Box(0, 0, s.X, s.Y, Style.CornerRadius)),
            "final note", overhang: 0);
        note.Rect.SizeDelta = new(CaptionWidth, CaptionHeight);
        note.Rect.AnchoredPosition = new(0, -BpRewardItemVisual.Height * FinalScale / 2 - 30 - CaptionHeight / 2);

        string caption = string.Format(Texts.Localization.Get("lbl_battlepass_final_reward_description"), NumberFormatHelper.Format(settings.FinalLevelExp));
        var text = make.Paper.Text(note.Rect, caption, 23, make.World.Tone(0), align: SKTextAlign.Center);
        text.HasEvenLines = true;
        text.Rect.Stretch(16, 8, 16, 8);
        return BpFinalRewardItemPanel.Build(make, card, settings.FinalReward.ToRewardData()!, settings.FinalLevelNum, season);
    }

    /// <summary>Creates the card above the bonus rewards, saying that they belong to the premium pass.</summary>
    private static void BuildBonusNote(PageMaker make, RectTransform content, int bonuses)
    {
        var note = make.Paper.Paint(
            content,
            "Great pass",
            static (p, s) => CardParts.Card(p, Shape.Box(0, 0, s.X, s.Y, Style.CornerRadius), Style.GoldDark, Style.StripHeight, Rarity.Worlds[3].Tone(1)),
            "bonus note",
            overhang: 30);
        float gap = BpProgressStep.Width - BpRewardItemVisual.Width;
        PlaceAt(note.Rect, FirstCardX, BpProgressStep.UpperCardTop, bonuses * BpProgressStep.Width - gap, BpRewardItemVisual.Height);
        make.Paper.Icon(note.Rect, Icon.Ticket).Rect.Anchor(0.5f, 1).AnchoredPosition = new(0, -80);

        string text = string.Format(Texts.Localization.Get("lbl_battlepass_buy_bonus"), NumberFormatHelper.Format(bonuses));
        AddLine(make.Text(note.Rect, "lbl_battlepass_buy_premium", 40, align: SKTextAlign.Center), 178);
        AddLine(make.Paper.Text(note.Rect, text, heavy: false, align: SKTextAlign.Center), 232);

        static void AddLine(Label line, float baseline)
        {
            line.Wraps = false;
            (line.Rect.AnchorMin, line.Rect.AnchorMax) = (new(0, 1), Vector2.One);
            (line.Rect.OffsetMin, line.Rect.OffsetMax) = (new(24, -baseline - 12), new(-24, 40 - baseline));
        }
    }

    /// <summary>Creates the two fixed cards on the left. Returns the button for buying a pass, which is on the lower card.</summary>
    private static BpActivateButton BuildSideCards(PageMaker make, RectTransform map)
    {
        var world = make.World;
        AddSide("lbl_forall", Icon.Star, 116, BpProgressStep.UpperCardTop, 56, 222, world.Tone(4), world.Tone(0));
        var pass = AddSide("lbl_pass", Icon.Ticket, 80, BpProgressStep.LowerCardTop, 50, 178, Style.GoldDark, Rarity.Worlds[3].Tone(1));
        var activate = BpActivateButton.Build(make, pass);
        activate.Object.Rect.Place(SideCardHiddenWidth + 24, 208, 192, 76);
        return activate;

        RectTransform AddSide(string key, Icon icon, float iconAt, float top, float iconSize, float nameAt, SKColor strip, SKColor face)
        {
            var side = make.Paper.Paint(
                map,
                key,
                (p, s) => CardParts.Card(p, Shape.Box(0, 0, s.X, s.Y, Style.CornerRadius), strip, Style.StripHeight, face),
                ("season side", key),
                overhang: 30);
            side.IsPointerTarget = true;
            PlaceAt(side.Rect, -SideCardHiddenWidth, top, SideCardWidth, BpRewardItemVisual.Height);
            make.Paper.Icon(side.Rect, icon).Rect.Place(SideCardHiddenWidth + 120 - iconSize, iconAt - iconSize, 2 * iconSize, 2 * iconSize);
            make.Text(side.Rect, key, 40, align: SKTextAlign.Center).Rect.Place(SideCardHiddenWidth + 12, nameAt - 40, 212, 52);
            return side.Rect;
        }
    }

    /// <summary>Creates the counter for the tokens that make duels count for the season.</summary>
    private static void BuildTokens(PageMaker make, RectTransform map)
    {
        var tokens = BpTokensPanel.Build(make, map, isInTopBar: false).Object.Rect;
        tokens.Pivot = default;
        tokens.Anchor(0, 0).AnchoredPosition = new(Style.SideMargin, TokensBottom);
    }

    /// <summary>Updates the map after all popups have closed, so the player can see the animations.</summary>
    private void OnProgressDataUpdated()
    {
        refreshRoutine?.Stop();
        refreshRoutine = StartRoutine(Follow());

        IEnumerator Follow()
        {
            yield return null;                              // wait for the reward popup, which opens after the profile has changed
            while (UIBlurBack.Exists && UIBlurBack.I.IsShown) yield return null;
            Refresh(animate: true);
        }
    }

    private void UpdateProgress(bool animate)
    {
        bool hasRisen = parts.Bar.ShownLevel != season.Level;
        if (animate && hasRisen)
        {
            for (int level = parts.Bar.ShownLevel; level <= season.Level; level++)
            {
                if (level > 0 && level <= parts.Levels.Count)
                    parts.Levels[level - 1].PlayLevelUpEffect(isPassed: level < season.Level);
            }
            SoundManager.PlaySound("BuyChestAppearing");
            if (!isPreviousSeason) ScrollToLevel(season.Level, animate: true);
        }
        parts.Bar.SetLevel(season.Level, CardParts.GetFraction(season.Experience, settings.GetLevelExp(season.Level)), animate);
    }

    private void UpdateStepStates(bool animate)
    {
        foreach (var step in parts.Bonuses.Concat(parts.Levels)) step.UpdateState(animate);
        parts.Final.Refresh(animate);
    }

    /// <summary>
    /// Stops drawing rewards that have scrolled behind the fixed cards on the left. Claimable rewards are raised, and would otherwise stick
    /// out above those cards.
    /// </summary>
    private void HideCovered()
    {
        float edge = -parts.Scroll.Content.AnchoredPosition.X - BpRewardItemVisual.Width / 2;
        foreach (var step in parts.Bonuses.Concat(parts.Levels)) step.SetCovered(step.Object.Rect.AnchoredPosition.X < edge);
    }

    private void ShowInfo(BpRewardItemPanel card, TooltipDirection side)
    {
        if (card.HasInfoPopup)
        {
            BpRewardInfoPopup.Show(card.Reward, card.Level, card is BpPremiumRewardItemPanel, season);
            return;
        }
        string text = card.Reward.Description is { Length: > 0 } description ? description : card.Reward.TypeText;
        infoTip.Direction = side;
        object[] values = card.Level > season.Level ? [text, NumberFormatHelper.Format(card.Level)] : [text];
        UITooltipManager.I.ShowTooltip(infoTip.Id, card.Object.Rect, values);
    }

    private void ShowLocked(BpRewardItemPanel card) => parts.Activate.ShowRequirement(needsPremium: card.Level < 0);

    /// <summary>
    /// Paints all reward cards in advance, so scrolling never has to wait for them. Starts at the level in view and continues in both
    /// directions.
    /// </summary>
    private IEnumerator PrepareCards()
    {
        int first = Math.Clamp(GetFocusLevel(), 1, parts.Levels.Count) - 1;
        yield return null;

        var nearestFirst = parts.Levels
            .Select((step, i) => (Step: step, Distance: Math.Abs(i - first)))
            .OrderBy(static s => s.Distance)
            .Select(static s => s.Step);
        foreach (var cards in nearestFirst.Concat(parts.Bonuses).Chunk(LevelsPreparedPerFrame))
        {
            foreach (var step in cards) step.Prepare();
            yield return null;
        }
        parts.Final.Prepare();
    }

    private sealed record Parts(
        ScrollView Scroll,
        BpProgressBar Bar,
        IReadOnlyList<BpProgressStep> Bonuses,
        IReadOnlyList<BpProgressStep> Levels,
        BpFinalRewardItemPanel Final,
        BpActivateButton Activate,
        Button ChangeSeason);
}
