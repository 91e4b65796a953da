module.exports = require('../shareModules')(__dirname);
