using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Menus;

/// <summary>
/// Battle pass token counter in the top bar and on the battle pass page. Below the season's token limit, it also shows the time until the
/// next token and a plus button.
/// </summary>
public sealed class BpTokensPanel : UIScript, ICurrencyPanel
{
    private const int MaxIcons = 12;
    private const float FlightTime = 1, StepTime = 0.1f;
    private const float TextSize = 23, TimeSize = 20, MiddleWidth = 168, TextHeight = 32, BarTop = 36, BarHeight = 13;

    private readonly CounterCard card;
    private readonly Parts parts;
    private readonly bool isInTopBar;
    private Routine? countRoutine;

    private BpTokensPanel(CounterCard card, Parts parts, bool isInTopBar)
    {
        (this.card, this.parts, this.isInTopBar) = (card, parts, isInTopBar);
        parts.Plus.Clicked += OnClick_PlusBtn;
    }

    public event Action? Clicked { add => card.Button.Clicked += value; remove => card.Button.Clicked -= value; }

    public RectTransform TooltipRoot => card.Icon;

    public RectTransform Card => Object.Rect;

    public ResourceType ResourceType => ResourceType.TokenBP;

    private static BattlePassProfile Profile => BattlePassProfile.Profile;

    /// <summary>Creates a token counter.</summary>
    /// <param name="make">Factory for the controls.</param>
    /// <param name="parent">Parent of the counter.</param>
    /// <param name="isInTopBar">Whether the counter is in the top bar. Pass false for a counter at the bottom of a page.</param>
    public static BpTokensPanel Build(PageMaker make, RectTransform parent, bool isInTopBar = true)
    {
        var card = new CounterCard(make, parent, face => make.Paper.Icon(face, Icon.Token), hasTrailingContent: true);
        var middle = new SceneObject("Tokens", card.Row).Rect;
        middle.SizeDelta = new(MiddleWidth, CounterCard.Height);
        middle.Object.Add(new LayoutElement { PreferredWidth = MiddleWidth });

        var count = make.Paper.Text(middle, "", TextSize);
        count.Wraps = false;
        count.Rect.Place(0, 4, MiddleWidth, TextHeight);
        var time = make.Paper.Text(middle, "", TimeSize, heavy: false, align: SkiaSharp.SKTextAlign.Right);
        time.Wraps = false;
        time.Rect.Place(0, 4, MiddleWidth, TextHeight);

        var bar = make.Paper.Bar(middle);
        ((RectTransform)bar.Rect.Parent!).Place(0, BarTop, MiddleWidth, BarHeight);

        var plus = card.AddPlus(make);
        var tooltip = new UITooltipSpot
        {
            Content = TooltipContents.Key("resName_TokenBP", "resDescr_TokenBP"),
            Direction = isInTopBar ? TooltipDirection.Top : TooltipDirection.Bottom,
        };
        card.Button.Object.Add(tooltip).OpenOn(card.Button, card.Icon);

        return card.Button.Object.Add(new BpTokensPanel(card, new(count, time, bar, plus), isInTopBar));
    }

    /// <summary>Displays the given token count and stops any running count-up animation.</summary>
    public void SetValue(int value)
    {
        countRoutine?.Stop();
        Show(value);
    }

    public void PlayAddAnimation(Vector3 from, int amount, float delay = 0)
    {
        if (!Object.IsActive || amount <= 0) return;
        countRoutine?.Stop();
        UIPooldObjects.I.ReturnAll();
        countRoutine = StartRoutine(CountUp(from, amount, delay));
    }

    /// <summary>Opens the token purchase popup.</summary>
    public void ShowNotEnough() => OnClick_PlusBtn();

    protected override void OnEnabled()
    {
        if (isInTopBar) CurrencyManager.I.Register(this);
        BattlePassProfile.TokenUpdate += Refresh;
        Refresh();
        StartRoutine(ShowTime());
    }

    protected override void OnDisabled()
    {
        if (CurrencyManager.Exists) CurrencyManager.I.Unregister(this);
        BattlePassProfile.TokenUpdate -= Refresh;
    }

    private void OnClick_PlusBtn()
    {
        Refresh();
        if (isInTopBar) BpTokenPurchasePopup.Show();
        else BpTokenPurchasePopup.Show((from, count) => PlayAddAnimation(from, count));
    }

    private void Refresh() => SetValue(Profile.TokensAmount);

    private void Show(int value)
    {
        if (BattlePassManager.CurrentSeasonSettings is not { } season) return;
        parts.Count.Text = $"{NumberFormatHelper.Format(value)} / {NumberFormatHelper.Format(season.LimitTokenBp)}";

        parts.Bar.Fraction = value / (float)season.LimitTokenBp;
        bool isBelowLimit = Profile.TokensAmount < season.LimitTokenBp;
        parts.Time.Object.SetActive(isBelowLimit);
        parts.Plus.Object.SetActive(isBelowLimit);
        card.HasTrailingContent = isBelowLimit;
        card.Text = "";                                     // updates the width of the card
    }

    private IEnumerator ShowTime()
    {
        while (BattlePassManager.CurrentSeasonSettings is { } season)
        {
            var left = Profile.TokenResetTime + season.TokenRecoveryTime.TimeSpan - TimeManager.UtcNow;
            parts.Time.Text = UITimerCounter.Describe(left > TimeSpan.Zero ? left : TimeSpan.Zero);
            yield return Wait.Seconds(1);
        }
    }

    private IEnumerator CountUp(Vector3 from, int amount, float delay)
    {
        int final = Profile.TokensAmount;
        Show(final - amount);
        if (delay > 0) yield return Wait.Seconds(delay);

        SoundManager.PlaySound("GemsIncrease");
        UIPooldObjects.I.FlyResources(Sprites.Get($"Flying/{ResourceType}"), Math.Min(amount, MaxIcons), amount, from, card.Icon, FlightTime);
        yield return Wait.Seconds(FlightTime);

        for (int value = final - amount + 1; value <= final; value++)
        {
            Show(value);
            yield return Wait.Seconds(StepTime);
        }
        Show(Profile.TokensAmount);
    }

    private sealed record Parts(Label Count, Label Time, PaperBar Bar, Button Plus);
}
