using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Gallery.Samples;
using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of the sample page and the sample popup, which work without the rest of the game.</summary>
internal static class PageScenes
{
    public static readonly IReadOnlyList<Entry> Entries =
    [
        new("sample-page", Build),
        new("sample-popup", Build, play: static stage =>
        {
            UiController.Open(SamplePopup.PageName);
            stage.Run(0.4);
            Type(stage, "Marrow");
        }),
    ];

    private static void Build()
    {
        new SceneObject(nameof(Localization)).Add<Localization>();
        EventSystem.Current.FocusMark = PaperControls.DrawFocus;
        GameTemplates.Register();
        UIManager.Create();
        UIBackground.Create();

        Templates.Build(static () =>
        {
            var root = new SceneObject("Samples", UIManager.I.Transform);
            root.Rect.Stretch();
            var pages = root.Add<UiController>();
            var make = new PageMaker(PaperWorld.Swamp);
            SamplePage.Build(make, pages);
            SamplePopup.Build(make, pages);
            return root;
        });

        UiController.ChangeScreen(SamplePage.PageName);
    }

    private static void Type(HeadlessStage stage, string text)
    {
        stage.Stage.Find<TextField>()!.Select();
        stage.Run(0.3, new InputEvent.Text(text));
    }
}
