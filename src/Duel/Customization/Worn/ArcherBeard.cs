using Kelthorn.Battle;
using Kelthorn.Content;

namespace Kelthorn.Customization;

public sealed class ArcherBeard(BeardData data) : ArcherCustomizationItem(data.Type.ToString(), data.CanDrop)
{
    public BeardData Data => data;

    public static ArcherBeard Create(BeardType type, BodyStuff body) => PutOn(new ArcherBeard(SettingsProvider.GetBeardSettings().GetBeard(type)), body);
}
