using System.Collections;
using System.Globalization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Gallery.Flags;

/// <summary>
/// Players' flags for whoever looks after them: in pages, with a mark on those that are fit for all and the level of the player. One of them hangs large beside
/// them. While something is being loaded or saved, all buttons wait.
/// </summary>
internal sealed class FlagModerationWidget : Component
{
    private const int Columns = 4, PageSize = 12, PreloadSize = 250, HighestLevel = 9999;
    private const float ListLeft = 900, ListTop = 130;

    private readonly Parts parts;
    private readonly PageMaker make;
    private readonly List<FlagItem> items = [];
    private IFlagLoader loader = new ConfigFlagProvider();
    private IReadOnlyList<FieldFilterConditions> conditions = [];
    private int totalCount, currentPage;
    private bool isBusy;

    private FlagModerationWidget(PageMaker make, Parts parts)
    {
        (this.make, this.parts) = (make, parts);
        parts.Source.SetupDynamicButton(2, place => Begin(() =>
        {
            SelectProvider(place);
            Reload();
        }));
        parts.Source.SetTabText(0, "Samples");
        parts.Source.SetTabText(1, "Server");
        parts.Load.Clicked += () => Begin(Reload);
        parts.Save.Clicked += () => Begin(() => StartRoutine(SaveRoutine()));
        parts.Random.Clicked += () => Begin(LoadRandom);
        parts.Previous.Clicked += () => Begin(() => ShowPage(currentPage - 1));
        parts.Next.Clicked += () => Begin(() => ShowPage(currentPage + 1));
        parts.Filter.ValueChanged += on => parts.Moderated.Interactable = on;
        parts.Moderated.Interactable = false;
    }

    private int PageCount => Math.Max(1, (totalCount + PageSize - 1) / PageSize);

    public static void Build()
    {
        var make = new PageMaker(PaperWorld.Camp);
        var canvas = Canvas.Create("Flags");
        make.Paper.Paint(canvas.Rect, "Ground", static (p, s) => p.Fill(p.World.Tone(6.6f), Shape.Box(0, 0, s.X, s.Y)), "flags ground", overhang: 0).Rect.Stretch();
        var page = new SceneObject("Page", canvas.Rect);
        page.Add<PaperFrame>();

        var cloth = new SceneObject("Large cloth", page.Rect).Add(new Image { IsTarget = false });
        cloth.Rect.Place(60, 130, FlagCloth.Width, FlagCloth.Height);
        cloth.Sprite = FlagItem.Draw([], FlagCloth.Height);
        var name = Write("", 60, 742, 720);
        Write("Level", 60, 836, 110);
        TextField from = FlagItem.AddLevel(make, page.Rect, 170, 820, 130), to = FlagItem.AddLevel(make, page.Rect, 320, 820, 130);
        var random = Press("Random", 480, 820, 300);

        var source = TabSwitch.Build(make, page.Rect);
        source.Object.Rect.Place(ListLeft, 30, 280, Style.Touch);
        Write("Only", ListLeft + 300, 46, 70);
        Toggle filter = Switch(ListLeft + 370, 30), moderated = Switch(ListLeft + 510, 30);
        var load = Press("Load", ListLeft + 660, 30, 130);
        var save = Press("Save", ListLeft + 804, 30, 130);
        var list = new SceneObject("List", page.Rect).Rect.Place(ListLeft, ListTop, Columns * FlagItem.Width, 3 * FlagItem.Height);
        Button previous = Press("<", ListLeft, 970, 90), next = Press(">", ListLeft + 260, 970, 90);
        var pages = Write("", ListLeft + 110, 986, 130);
        page.Add(new FlagModerationWidget(make, new(cloth, name, from, to, random, source, filter, moderated, load, save, list, previous, next, pages)));

        Label Write(string text, float x, float y, float width)
        {
            var label = make.Paper.Text(page.Rect, text, 28, make.World.Tone(0));
            label.Wraps = false;
            label.Rect.Place(x, y, width, 40);
            return label;
        }

        Button Press(string text, float x, float y, float width)
        {
            var button = make.Paper.Button(page.Rect, text);
            button.Rect.Place(x, y, width, Style.Touch);
            return button;
        }

        Toggle Switch(float x, float y)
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
        Begin(Reload);
    }

    private void SelectProvider(int place)
    {
        parts.Source.SelectTab(place, force: true);
        loader = place == 0 ? new ConfigFlagProvider() : new ServerFlagProvider();
        parts.Save.Interactable = loader is IFlagSaver;
    }

    private void Begin(Action operation)
    {
        if (isBusy) return;
        isBusy = true;
        operation();
    }

    private void Reload()
    {
        foreach (var item in items) item.Object.Destroy();
        items.Clear();
        totalCount = 0;
        conditions = parts.Filter.IsOn ? [new(ConditionCriteria.EQUALS, nameof(FlagData.moderated), FieldType.BOOLEAN, $"{parts.Moderated.IsOn}")] : [];
        ShowPage(0);
    }

    /// <summary>Loads first what it needs for it.</summary>
    private void ShowPage(int page)
    {
        int end = Math.Min((page + 1) * PageSize, Math.Max(1, totalCount));
        if (items.Count < end)
        {
            loader.LoadAllFlags(items.Count, PreloadSize, conditions, answer =>
            {
                totalCount = answer.flags.Count == 0 ? items.Count : answer.count;
                items.AddRange(answer.flags.Select(flag => FlagItem.Build(make, parts.List, flag, Hang)));
                Show(page);
            }, Fail);
        }
        else Show(page);
    }

    private void Show(int page)
    {
        currentPage = page;
        for (int i = 0; i < items.Count; i++)
        {
            items[i].Object.SetActive(i / PageSize == page);
            var (row, column) = Math.DivRem(i % PageSize, Columns);
            items[i].Object.Rect.Place(column * FlagItem.Width, row * FlagItem.Height, FlagItem.Width, FlagItem.Height);
        }
        parts.Pages.Text = $"{page + 1}/{PageCount}";
        (parts.Previous.Interactable, parts.Next.Interactable) = (page > 0, page < PageCount - 1);
        isBusy = false;
    }

    private void LoadRandom()
    {
        int min = Read(parts.MinLevel), max = Read(parts.MaxLevel);
        if (min >= 0 != max >= 0)
        {
            (min, max) = (Math.Max(0, min), max < 0 ? HighestLevel : max);
            (parts.MinLevel.Text, parts.MaxLevel.Text) = ($"{min}", $"{max}");
        }
        loader.LoadRandomFlag(min, max, flag =>
        {
            isBusy = false;
            if (flag is null) GameLogger.LogError("There are no flags satisfying criteria!", LogChannel.Server);
            else Hang(flag);
        }, Fail);

        static int Read(TextField field) => int.TryParse(field.Text, CultureInfo.InvariantCulture, out int level) ? level : -1;
    }

    private void Hang(FlagData flag)
    {
        parts.Cloth.Sprite = FlagItem.Draw(flag.stickersData, FlagCloth.Height);
        parts.Name.Text = $"{flag.flagUid}, {flag.stickersData.Count} stickers";
    }

    private IEnumerator SaveRoutine()
    {
        int saved = 0, failed = 0;
        foreach (var item in items.Where(static item => item.IsChanged))
        {
            var (moderated, level) = (item.Flag.moderated, item.Flag.level);
            item.Apply();
            bool isAnswered = false;
            ((IFlagSaver)loader).SaveFlag(item.Flag, () => (saved, isAnswered) = (saved + 1, true), error =>
            {
                (item.Flag.moderated, item.Flag.level, failed, isAnswered) = (moderated, level, failed + 1, true);      // it can be saved again
                GameLogger.LogError($"{item.Flag.flagUid}: {error}", LogChannel.Server);
            });
            while (!isAnswered) yield return null;
        }
        GameLogger.Log($"Saved {saved} flags, failed to save {failed} flags", LogChannel.Server);
        isBusy = false;
    }

    private void Fail(string error)
    {
        isBusy = false;
        parts.Name.Text = error;
        GameLogger.LogError($"{nameof(FlagModerationWidget)}: error: {error}", LogChannel.Server);
    }

    private sealed record Parts(Image Cloth, Label Name, TextField MinLevel, TextField MaxLevel, Button Random, TabSwitch Source, Toggle Filter, Toggle Moderated, Button Load, Button Save,
        RectTransform List, Button Previous, Button Next, Label Pages);
}
