using System.Collections;
using System.Globalization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Gallery.Flags;

/// <summary>
/// Page on which moderators review players' flags. They can approve flags, correct the player level that is saved with each flag, and view
/// a flag at full size. Buttons do nothing while flags are loading or being saved.
/// </summary>
internal sealed class FlagModerationWidget : Component
{
    private const int Columns = 4;

    /// <summary>Number of flags per page of the list.</summary>
    private const int PageSize = 12;

    /// <summary>Maximum number of flags to load per request.</summary>
    private const int PreloadSize = 250;

    /// <summary>Maximum player level for a random flag if the moderator has only entered a minimum.</summary>
    private const int DefaultMaxLevel = 9999;

    /// <summary>Position of the list, in canvas units from the top left corner of the page.</summary>
    private const float ListLeft = 900, ListTop = 130;

    private readonly Parts parts;
    private readonly PageMaker make;

    /// <summary>List items of all flags loaded so far, across all pages.</summary>
    private readonly List<FlagItem> items = [];
    private IFlagLoader loader = new ConfigFlagProvider();
    private IReadOnlyList<FieldFilterConditions> conditions = [];

    /// <summary>Total number of flags that match the filter, including those that haven't been loaded yet.</summary>
    private int totalCount;
    private int currentPage;

    /// <summary>Whether flags are loading or being saved.</summary>
    private bool isBusy;

    private FlagModerationWidget(PageMaker make, Parts parts)
    {
        (this.make, this.parts) = (make, parts);
        parts.Source.SetupDynamicButton(2, index => StartOperation(() =>
        {
            SelectProvider(index);
            Reload();
        }));
        parts.Source.SetTabText(0, "Samples");
        parts.Source.SetTabText(1, "Server");

        parts.Load.Clicked += () => StartOperation(Reload);
        parts.Save.Clicked += () => StartOperation(() => StartRoutine(SaveRoutine()));
        parts.Random.Clicked += () => StartOperation(LoadRandom);
        parts.Previous.Clicked += () => StartOperation(() => ShowPage(currentPage - 1));
        parts.Next.Clicked += () => StartOperation(() => ShowPage(currentPage + 1));

        parts.Filter.ValueChanged += on => parts.Moderated.Interactable = on;
        parts.Moderated.Interactable = false;
    }

    /// <summary>Number of pages in the list, at least 1.</summary>
    private int PageCount => Math.Max(1, (totalCount + PageSize - 1) / PageSize);

    /// <summary>Creates the page on its own canvas.</summary>
    public static void Build()
    {
        var make = new PageMaker(PaperWorld.Camp);
        var canvas = Canvas.Create("Flags");
        make.Paper.Paint(
            canvas.Rect, "Ground", static (p, s) => p.Fill(p.World.Tone(6.6f), Shape.Box(0, 0, s.X, s.Y)), "flags ground", overhang: 0).Rect.Stretch();
        var page = new SceneObject("Page", canvas.Rect);
        page.Add<PaperFrame>();

        var cloth = new SceneObject("Large cloth", page.Rect).Add(new Image { IsPointerTarget = false });
        cloth.Rect.Place(60, 130, FlagCloth.Width, FlagCloth.Height);
        cloth.Sprite = FlagItem.Draw([], FlagCloth.Height);
        var name = AddLabel("", 60, 742, 720);
        AddLabel("Level", 60, 836, 110);
        var minLevel = FlagItem.AddLevelField(make, page.Rect, 170, 820, 130);
        var maxLevel = FlagItem.AddLevelField(make, page.Rect, 320, 820, 130);
        var random = AddButton("Random", 480, 820, 300);

        var source = TabSwitch.Build(make, page.Rect);
        source.Object.Rect.Place(ListLeft, 30, 280, Style.MinTouchSize);
        AddLabel("Only", ListLeft + 300, 46, 70);
        var filter = AddSwitch(ListLeft + 370, 30);
        var moderated = AddSwitch(ListLeft + 510, 30);
        var load = AddButton("Load", ListLeft + 660, 30, 130);
        var save = AddButton("Save", ListLeft + 804, 30, 130);

        var list = new SceneObject("List", page.Rect).Rect.Place(ListLeft, ListTop, Columns * FlagItem.Width, 3 * FlagItem.Height);
        var previous = AddButton("<", ListLeft, 970, 90);
        var next = AddButton(">", ListLeft + 260, 970, 90);
        var pageNumber = AddLabel("", ListLeft + 110, 986, 130);

        page.Add(new FlagModerationWidget(make, new(
            Cloth: cloth,
            Name: name,
            MinLevel: minLevel,
            MaxLevel: maxLevel,
            Random: random,
            Source: source,
            Filter: filter,
            Moderated: moderated,
            Load: load,
            Save: save,
            List: list,
            Previous: previous,
            Next: next,
            PageNumber: pageNumber)));

        Label AddLabel(string text, float x, float y, float width)
        {
            var label = make.Paper.Text(page.Rect, text, 28, make.World.Tone(0));
            label.Wraps = false;
            label.Rect.Place(x, y, width, 40);
            return label;
        }

        Button AddButton(string text, float x, float y, float width)
        {
            var button = make.Paper.Button(page.Rect, text);
            button.Rect.Place(x, y, width, Style.MinTouchSize);
            return button;
        }

        Toggle AddSwitch(float x, float y)
        {
            var toggle = make.Paper.Switch(page.Rect);
            toggle.Rect.Place(x, y, toggle.Rect.Width, toggle.Rect.Height);
            return toggle;
        }
    }

    protected override void OnStarted()
    {
        if (ServerEndpoints.HasFlagServer) ClientAuthenticationService.Authenticate();
        SelectProvider(0);
        StartOperation(Reload);
    }

    /// <summary>Selects the sample flags or the server as the source of the list. Doesn't load any flags yet.</summary>
    /// <param name="index">Index of the tab: 0 for the samples, 1 for the server.</param>
    private void SelectProvider(int index)
    {
        parts.Source.SelectTab(index, force: true);
        loader = index == 0 ? new ConfigFlagProvider() : new ServerFlagProvider();
        parts.Save.Interactable = loader is IFlagSaver;
    }

    /// <summary>
    /// Starts an operation, unless another one is still running. The operation must reset <see cref="isBusy"/> when it is complete.
    /// </summary>
    private void StartOperation(Action operation)
    {
        if (isBusy) return;
        isBusy = true;
        operation();
    }

    /// <summary>Clears the list and reloads it with the current filter.</summary>
    private void Reload()
    {
        foreach (var item in items) item.Object.Destroy();
        items.Clear();
        totalCount = 0;
        conditions = parts.Filter.IsOn
            ? [new(ConditionCriteria.EQUALS, nameof(FlagData.moderated), FieldType.BOOLEAN, $"{parts.Moderated.IsOn}")]
            : [];
        ShowPage(0);
    }

    /// <summary>Shows a page of the list. Loads its flags first if necessary.</summary>
    /// <param name="page">Index of the page.</param>
    private void ShowPage(int page)
    {
        int end = Math.Min((page + 1) * PageSize, Math.Max(1, totalCount));
        if (items.Count < end)
        {
            loader.LoadAllFlags(items.Count, PreloadSize, conditions, answer =>
            {
                totalCount = answer.flags.Count == 0 ? items.Count : answer.count;
                items.AddRange(answer.flags.Select(flag => FlagItem.Build(make, parts.List, flag, ShowFlag)));
                ShowLoadedPage(page);
            }, Fail);
        }
        else
        {
            ShowLoadedPage(page);
        }
    }

    /// <summary>Shows a page of the list and ends the current operation. The page's flags must already be loaded.</summary>
    private void ShowLoadedPage(int page)
    {
        currentPage = page;
        for (int i = 0; i < items.Count; i++)
        {
            items[i].Object.SetActive(i / PageSize == page);
            var (row, column) = Math.DivRem(i % PageSize, Columns);
            items[i].Object.Rect.Place(column * FlagItem.Width, row * FlagItem.Height, FlagItem.Width, FlagItem.Height);
        }

        parts.PageNumber.Text = $"{page + 1}/{PageCount}";
        parts.Previous.Interactable = page > 0;
        parts.Next.Interactable = page < PageCount - 1;
        isBusy = false;
    }

    /// <summary>
    /// Loads a random flag and shows it at full size. Uses the level range that the moderator has entered, or all levels if both fields are
    /// empty.
    /// </summary>
    private void LoadRandom()
    {
        int min = ParseLevel(parts.MinLevel);
        int max = ParseLevel(parts.MaxLevel);
        bool isOneMissing = min >= 0 != max >= 0;
        if (isOneMissing)
        {
            min = Math.Max(0, min);
            max = max < 0 ? DefaultMaxLevel : max;
            parts.MinLevel.Text = $"{min}";
            parts.MaxLevel.Text = $"{max}";
        }

        loader.LoadRandomFlag(min, max, flag =>
        {
            isBusy = false;
            if (flag is null) GameLogger.LogError("There are no flags satisfying criteria!", LogChannel.Server);
            else ShowFlag(flag);
        }, Fail);

        static int ParseLevel(TextField field) => int.TryParse(field.Text, CultureInfo.InvariantCulture, out int level) ? level : -1;
    }

    /// <summary>Shows a flag at full size next to the list.</summary>
    private void ShowFlag(FlagData flag)
    {
        parts.Cloth.Sprite = FlagItem.Draw(flag.stickersData, FlagCloth.Height);
        parts.Name.Text = $"{flag.flagUid}, {flag.stickersData.Count} stickers";
    }

    /// <summary>Saves all changed flags, one after the other.</summary>
    private IEnumerator SaveRoutine()
    {
        int saved = 0, failed = 0;
        foreach (var item in items.Where(static item => item.IsChanged))
        {
            bool wasModerated = item.Flag.moderated;
            int previousLevel = item.Flag.level;
            item.Apply();

            bool isAnswered = false;
            ((IFlagSaver)loader).SaveFlag(
                item.Flag,
                () =>
                {
                    saved++;
                    isAnswered = true;
                },
                error =>
                {
                    // The item counts as changed again, so the moderator can retry.
                    item.Flag.moderated = wasModerated;
                    item.Flag.level = previousLevel;
                    failed++;
                    isAnswered = true;
                    GameLogger.LogError($"{item.Flag.flagUid}: {error}", LogChannel.Server);
                });
            while (!isAnswered) yield return null;
        }

        GameLogger.Log($"Saved {saved} flags, failed to save {failed} flags", LogChannel.Server);
        isBusy = false;
    }

    /// <summary>Shows an error and ends the current operation.</summary>
    private void Fail(string error)
    {
        isBusy = false;
        parts.Name.Text = error;
        GameLogger.LogError($"{nameof(FlagModerationWidget)}: error: {error}", LogChannel.Server);
    }

    private sealed record Parts(
        Image Cloth, Label Name, TextField MinLevel, TextField MaxLevel, Button Random, TabSwitch Source, Toggle Filter, Toggle Moderated,
        Button Load, Button Save, RectTransform List, Button Previous, Button Next, Label PageNumber);
}
