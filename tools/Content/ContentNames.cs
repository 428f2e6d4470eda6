using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Sound;
using Kelthorn.Tools.Content.Texts;
using Kelthorn.Ui;

namespace Kelthorn.Tools.Content;

/// <summary>Checks whether the texts, sprites, templates and sounds that settings refer to by name exist.</summary>
internal sealed class ContentNames(string content)
{
    /// <summary>
    /// Functions that validate template names, keyed by folder. Needed for folders whose templates are only registered at runtime.
    /// </summary>
    private static readonly Dictionary<string, Func<string, bool>> templateFolders = new()
    {
        ["Popups"] = IsValueOf<OverlayPopupType>,
    };

    private readonly TextTable english = new(content, "En");
    private readonly SoundBank sounds = new(Path.Combine(content, "Sounds"));

    static ContentNames()
    {
        GamePictures.Register();
        GameTemplates.Register();
    }

    public bool Exists(ContentNameAttribute kind, string name) => kind switch
    {
        TextKeyAttribute => english.Texts.ContainsKey(name),
        SpriteNameAttribute => Sprites.Exists(name),
        TemplateNameAttribute => Templates.Exists(name) || IsInFolder(templateFolders, name),
        SoundNameAttribute => sounds.Has(name),
        _ => throw new NotSupportedException($"Names of kind {kind.Kind} are not checked yet."),
    };

    private static bool IsInFolder(Dictionary<string, Func<string, bool>> folders, string name) =>
        folders.TryGetValue(Path.GetDirectoryName(name) ?? "", out var isTemplate) && isTemplate(Path.GetFileName(name));

    private static bool IsValueOf<T>(string name) where T : struct, Enum => Enum.IsDefined(typeof(T), name);
}
