using Kelthorn.Battle;
using Kelthorn.Content;

namespace Kelthorn.Customization;

public sealed class ArcherGlasses(GlassesData data) : ArcherCustomizationItem(data.Type.ToString(), data.CanDrop)
{
    public GlassesData Data => data;

    public static ArcherGlasses Create(GlassesType type, BodyStuff body) =>
        PutOn(new ArcherGlasses(SettingsProvider.GetGlassesSettings().GetGlasses(type)), body);
}
