namespace Kelthorn.Texts;

/// <summary>
/// Languages that the game is available in. The file name of each text table ends with one of these names. A new language also needs an
/// entry in <see cref="Localization"/>. Saved as a number, so don't change existing values.
/// </summary>
public enum LangType
{
    En = 0,
    Ru = 1,
    Fr = 2,
    De = 3,
    It = 4,
    Pl = 5,

    /// <summary>Brazilian Portuguese.</summary>
    Br = 6,
    Pt = 7,
    Es = 8,
    Tr = 9,
    Zh = 10,
    Ja = 11,
    Ko = 12,

    /// <summary>Belarusian.</summary>
    By = 13,
    Uk = 14,
    Hi = 15,
    None = 10000,
}
