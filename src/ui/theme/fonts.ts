/** The faces by which styles name the text font; `fontFaces.css` brings each face's file. */
export const fonts = {
  kanit: {
    thin: 'Kanit-Thin',
    thinItalic: 'Kanit-ThinItalic',
    extraLight: 'Kanit-ExtraLight',
    extraLightItalic: 'Kanit-ExtraLightItalic',
    light: 'Kanit-Light',
    lightItalic: 'Kanit-LightItalic',
    regular: 'Kanit-Regular',
    italic: 'Kanit-Italic',
    medium: 'Kanit-Medium',
    mediumItalic: 'Kanit-MediumItalic',
    semiBold: 'Kanit-SemiBold',
    semiBoldItalic: 'Kanit-SemiBoldItalic',
    bold: 'Kanit-Bold',
    boldItalic: 'Kanit-BoldItalic',
    extraBold: 'Kanit-ExtraBold',
    extraBoldItalic: 'Kanit-ExtraBoldItalic',
    black: 'Kanit-Black',
    blackItalic: 'Kanit-BlackItalic',
  },
} as const;
